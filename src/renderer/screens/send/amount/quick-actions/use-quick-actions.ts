import { useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

export type QuickAction = {
  id: string
  label: string
  onClick(): void
  active: boolean
  disabled: boolean
}

type QuickActionPreset = { id: string; ratio: number }

/** Shares of what is there to send. */
const presets: QuickActionPreset[] = [
  { id: 'quarter', ratio: 0.25 },
  { id: 'half', ratio: 0.5 },
  { id: 'threeQuarters', ratio: 0.75 },
]

type Choice = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  availableBalance: BigNumber
  onSetAmountFromRatio(amount: BigNumber): void
  onSelectMax(): void
}

export function useQuickActions({
  account,
  parentAccount,
  transaction,
  availableBalance,
  onSetAmountFromRatio,
  onSelectMax,
}: Choice): QuickAction[] {
  const { t } = useTranslation()
  // The fee changes what is there, but not what the user has chosen.
  const [clicked, setClicked] = useState<{ id: string; amount: BigNumber }>()
  const mainAccount = getMainAccount(account, parentAccount)
  const unit = useAccountUnit(account)
  const { amount, useAllAmount = false } = transaction
  const isEmpty = !mainAccount.balance.gt(0)

  const shares = presets.map(({ id, ratio }): QuickAction => {
    const share = availableBalance.times(ratio).integerValue(BigNumber.ROUND_DOWN)
    const isClicked = clicked?.id === id && isAlmostEqual(amount, clicked.amount, unit)
    const isTyped = !amount.isZero() && isAlmostEqual(amount, share, unit)
    const active = !useAllAmount && (isClicked || isTyped)
    return {
      id,
      label: t(`newSendFlow.quickActions.${id}`),
      active,
      disabled: isEmpty,
      onClick() {
        if (active) return
        setClicked({ id, amount: share })
        onSetAmountFromRatio(share)
      },
    }
  })
  const max: QuickAction = {
    id: 'max',
    label: t('newSendFlow.quickActions.max'),
    active: useAllAmount,
    disabled: isEmpty || !sendFeatures.canSendMax(mainAccount.currency),
    onClick() {
      if (useAllAmount) return
      setClicked(undefined)
      onSelectMax()
    },
  }
  return [...shares, max]
}

/** To the eighth decimal, behind which nobody reads. */
function isAlmostEqual(one: BigNumber, other: BigNumber, { magnitude }: Unit): boolean {
  const tolerance = new BigNumber(10).pow(-Math.min(Math.max(magnitude, 0), 8))
  return one.minus(other).abs().shiftedBy(-magnitude).lt(tolerance)
}
