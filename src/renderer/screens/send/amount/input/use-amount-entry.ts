import { useEffect, useEffectEvent } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit, parseCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'

type Entry = {
  account: AccountLike
  /** What the transaction sends. */
  amount: BigNumber
  onChange(amount: BigNumber): void
  /** Leaves no choice of the side. */
  isInCrypto?: boolean
}

/**
 * The amount as a text to type, in the account's unit or in the user's own currency. What was typed
 * stays as it is for as long as the transaction sends what it meant.
 */
export function useAmountEntry({ account, amount, onChange, isInCrypto = false }: Entry) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const fiat = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to: fiat })
  const { typed, side: wantedSide } = useSendFlowState().amountEntry
  const { setAmountEntry } = useSendFlowActions()

  const rate = convert(getAccountCurrency(account), new BigNumber(1))
  const hasRate = !!rate?.gt(0)
  const side = hasRate && !isInCrypto ? wantedSide : 'crypto'
  const crypto = { unit: useAccountUnit(account), amount }
  const countervalue = {
    unit: fiat.units[0],
    amount: amount.times(rate ?? 0).integerValue(BigNumber.ROUND_HALF_UP),
  }
  const [shown, other] = side === 'fiat' ? [countervalue, crypto] : [crypto, countervalue]
  const { unit } = shown
  const isAsTyped = typed?.side === side && typed.amount.eq(amount)

  const readAmount = (text: string) => {
    const figure = parseCurrencyUnit(unit, text)
    return side === 'fiat' && rate ? figure.div(rate).integerValue(BigNumber.ROUND_DOWN) : figure
  }
  const onAmountChange = (text: string) => {
    const amount = readAmount(text)
    setAmountEntry({ typed: { side, text, amount } })
    onChange(amount)
  }

  // Who has typed money means money, also when it comes to other coins by now.
  const followRate = useEffectEvent(() => {
    if (isAsTyped && !readAmount(typed.text).eq(amount)) onAmountChange(typed.text)
  })
  const latestRate = rate?.toFixed()
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each rate
  useEffect(() => followRate(), [latestRate])

  return {
    amountValue: isAsTyped ? typed.text : writePlainly(shown),
    amountInputMaxDecimalLength: unit.magnitude,
    currencyText: unit.code,
    currencyPosition: unit.prefixCode ? ('start' as const) : ('end' as const),
    onAmountChange,
    ...(hasRate && {
      secondaryValue: formatCurrencyUnit(other.unit, other.amount, {
        locale,
        showCode: true,
        disableRounding: true,
      }),
      toggleLabel: t('newSendFlow.amount.typeIn', { currency: other.unit.code }),
      onToggleInputMode: () => setAmountEntry({ side: side === 'crypto' ? 'fiat' : 'crypto' }),
    }),
  }
}

/** As the field takes it. Nothing is an empty field. */
function writePlainly({ unit, amount }: { unit: Unit; amount: BigNumber }): string {
  if (!amount.gt(0)) return ''
  const figure = amount.shiftedBy(-unit.magnitude)
  return unit.showAllDigits ? figure.toFixed(unit.magnitude) : figure.toFixed()
}
