import { useEffect, useEffectEvent, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { computeFeePresetValues, type FeePresetValues } from './fee-presets.ts'

type Options = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  presetIds: readonly string[]
  /** Each preset is a preparation of its own, so nobody asks before someone looks. */
  isShown: boolean
}

/** The prices of the fee presets for this very transaction; none where they cannot be known. */
export function useFeePresetValues(o: Options): FeePresetValues | undefined {
  const { account, parentAccount, transaction, isShown } = o
  const [answer, setAnswer] = useState<{ to: TransactionCommon; values: FeePresetValues }>()
  const mainAccount = getMainAccount(account, parentAccount)
  const bridge = useAccountBridge(account, parentAccount)
  const displayUnit = useAccountUnit(mainAccount)
  const locale = useAppSelector(localeSelector)
  const fiat = useAppSelector(counterValueCurrencySelector)
  const calculateCountervalue = useCalculateCountervalueCallback({ to: fiat })

  const compute = useEffectEvent(() =>
    computeFeePresetValues({
      presetIds: o.presetIds,
      bridge,
      transaction,
      mainAccount,
      calculateCountervalue,
      fiatUnit: fiat.units[0],
      displayUnit,
      locale,
    }),
  )
  const isKnown = answer?.to === transaction
  useEffect(() => {
    if (!isShown || isKnown) return
    let isStale = false
    compute()
      .catch(error => {
        log('send', 'the prices of the fee presets are not known', error)
        return {}
      })
      .then(values => {
        if (!isStale) setAnswer({ to: transaction, values })
      })
    return () => {
      isStale = true
    }
  }, [isShown, isKnown, transaction])

  return isKnown ? answer.values : undefined
}
