import { weakMapMemoize } from '@reduxjs/toolkit'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { isAddressPoisoningOperation } from '#core/operations/address-poisoning.ts'
import { createSmallValueTest } from './small-value.ts'

const SMALLEST_SHOWN_USD = 0.01

export type FilterSettings = {
  /** Hides transfers of nothing that were made to be taken for others. */
  shouldFilterTokenOps: boolean
  /** Null for those that the core suspects by itself. */
  addressPoisoningFamilies: string[] | null
  /** Their accounts stay until the next sync. */
  hiddenTokenIds?: readonly string[] | undefined
  shouldHideSmallValueTokenOperations?: boolean | undefined
  countervaluesState?: CountervaluesState | undefined
  userCounterValueCurrency?: Currency | undefined
}

/** Whether an operation stays in the history. */
export type OperationFilter = (operation: Operation, account: AccountLike) => boolean

/** The same settings give the same filter: rows are remembered by it. */
export const makeOperationFilter = weakMapMemoize((settings: FilterSettings): OperationFilter => {
  const isSmall = findSmallValueTest(settings)
  const families = settings.addressPoisoningFamilies ?? undefined
  const hiddenIds = new Set(settings.hiddenTokenIds)
  return (operation, account) =>
    !hiddenIds.has(getAccountCurrency(account).id) &&
    !(
      settings.shouldFilterTokenOps && isAddressPoisoningOperation(operation, account, { families })
    ) &&
    !isSmall?.(operation, account)
})

function findSmallValueTest(settings: FilterSettings) {
  const { countervaluesState, userCounterValueCurrency } = settings
  if (!settings.shouldHideSmallValueTokenOperations) return undefined
  if (!countervaluesState || !userCounterValueCurrency) return undefined
  const thresholdUsd = SMALLEST_SHOWN_USD
  return createSmallValueTest({ countervaluesState, userCounterValueCurrency, thresholdUsd })
}

export function getAddressPoisoningFamilies(
  shouldFilterTokenOps: boolean,
  flag: { enabled: boolean; params?: { families?: string[] | undefined } | undefined },
): string[] | null {
  if (!shouldFilterTokenOps) return null
  if (flag.enabled) return flag.params?.families ?? null
  return getEnv('ADDRESS_POISONING_FAMILIES')
    .split(',')
    .map(family => family.trim())
}
