import { useMemo } from 'react'
import type { FeatureFlagValue } from '#core/feature-flags/feature-flag.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'

export const CONTACTS_FEATURE_FLAG_BY_PLATFORM = {
  desktop: 'zvwContacts',
  mobile: 'zvnContacts',
} as const

export const DEFAULT_ELIGIBLE_ADDRESS_FAMILIES: readonly string[] = ['evm']

export type ContactsFlagParams = {
  newBadge: boolean
  /** Whose addresses can be saved. */
  eligibleAddressFamilies: string[]
  excludedCurrencyIds: string[]
}

export type ContactsFeatureConfig = Omit<ContactsFlagParams, 'newBadge'> & {
  isEnabled: boolean
  showNewBadge: boolean
}

export function useContactsFeature(
  platform: keyof typeof CONTACTS_FEATURE_FLAG_BY_PLATFORM,
): ContactsFeatureConfig {
  const flag = useFeature(CONTACTS_FEATURE_FLAG_BY_PLATFORM[platform])
  return useMemo(() => {
    const isEnabled = flag?.enabled === true
    const { newBadge, ...lists } = normalizeContactsFlagParams(flag?.params)
    return { isEnabled, showNewBadge: isEnabled && newBadge, ...lists }
  }, [flag])
}

export function isContactsEnabledForCurrency(
  { isEnabled, excludedCurrencyIds }: ContactsFeatureConfig,
  currencyId: string,
): boolean {
  return isEnabled && !excludedCurrencyIds.includes(currencyId)
}

/** The remote configuration may hold anything. */
export function normalizeContactsFlagParams(params: unknown): ContactsFlagParams {
  const isRecord = typeof params === 'object' && params !== null && !Array.isArray(params)
  const { newBadge, eligibleAddressFamilies, excludedCurrencyIds } = (
    isRecord ? params : {}
  ) as Record<string, unknown>
  return {
    newBadge: newBadge === true,
    eligibleAddressFamilies: normalizeFamilies(eligibleAddressFamilies),
    excludedCurrencyIds: normalizeIds(excludedCurrencyIds),
  }
}

export function parseEligibleFamiliesText(text: string): string[] {
  return normalizeFamilies(text.split(','))
}

export function parseExcludedCurrencyIdsText(text: string): string[] {
  return normalizeIds(text.split(',').map(id => id.trim()))
}

type ContactsFlag = FeatureFlagValue<Partial<ContactsFlagParams>>
type ContactsFlagOverride = Partial<Pick<ContactsFlag, 'enabled' | 'params'>>

export function mergeContactsFlagOverride(
  flag: ContactsFlag | undefined,
  { enabled = flag?.enabled === true, params = {} }: ContactsFlagOverride,
): ContactsFlag {
  const own = normalizeContactsFlagParams(flag?.params)
  const { newBadge, eligibleAddressFamilies, excludedCurrencyIds } = params
  return {
    ...flag,
    enabled,
    params: {
      ...flag?.params,
      newBadge: newBadge ?? own.newBadge,
      eligibleAddressFamilies: eligibleAddressFamilies
        ? normalizeFamilies(eligibleAddressFamilies)
        : own.eligibleAddressFamilies,
      excludedCurrencyIds: excludedCurrencyIds
        ? normalizeIds(excludedCurrencyIds)
        : own.excludedCurrencyIds,
    },
  }
}

function normalizeFamilies(value: unknown): string[] {
  const families = isTexts(value) ? value.map(family => family.trim().toLowerCase()) : []
  const distinct = withoutRepeats(families)
  return distinct.length > 0 ? distinct : [...DEFAULT_ELIGIBLE_ADDRESS_FAMILIES]
}

const normalizeIds = (value: unknown) => (isTexts(value) ? withoutRepeats(value) : [])
const withoutRepeats = (texts: string[]) => [...new Set(texts)].filter(text => text !== '')

function isTexts(value: unknown): value is string[] {
  return Array.isArray(value) && value.every(item => typeof item === 'string')
}
