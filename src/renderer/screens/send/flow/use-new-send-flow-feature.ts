import { useMemo } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { FeatureFlag } from '#core/feature-flags/feature-flag.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'

/** For which accounts the newer send dialog opens. */
export function useNewSendFlowFeature() {
  const feature = useFeature('newSendFlow')
  return useMemo(() => readNewSendFlowFeature(feature), [feature])
}

export function readNewSendFlowFeature(
  feature: FeatureFlag<{ families?: unknown; excludedCurrencyIds?: unknown }> | undefined,
) {
  const isEnabled = feature?.enabled ?? false
  const allowedFamilies = asTexts(feature?.params?.families)
  const excludedCurrencyIds = asTexts(feature?.params?.excludedCurrencyIds)
  return {
    feature,
    isEnabled,
    allowedFamilies,
    excludedCurrencyIds,
    /** Without a family: whether it opens for any account. */
    isEnabledForFamily(family?: string, currencyId?: string): boolean {
      if (!isEnabled || allowedFamilies.length === 0) return false
      if (currencyId && excludedCurrencyIds.includes(currencyId)) return false
      return !family || allowedFamilies.includes(family)
    },
    getFamilyFromAccount,
    getCurrencyIdFromAccount,
    getCurrencyFromAccount,
  }
}

type MaybeAccount = AccountLike | null | undefined

function getFamilyFromAccount(account: MaybeAccount, parentAccount?: Account | null) {
  const currency = getCurrencyFromAccount(account, parentAccount)
  return currency && getCurrencyFamily(currency)
}

function getCurrencyIdFromAccount(account: MaybeAccount, parentAccount?: Account | null) {
  return getCurrencyFromAccount(account, parentAccount)?.id
}

function getCurrencyFromAccount(
  account: MaybeAccount,
  parentAccount?: Account | null,
): CryptoCurrency | undefined {
  return account ? getMainAccount(account, parentAccount).currency : undefined
}

/** The remote configuration may hold anything. */
function asTexts(value: unknown): string[] {
  return Array.isArray(value) ? value : []
}
