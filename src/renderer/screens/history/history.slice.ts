import { createSelector, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
  hideSmallValueTokenOperationsSelector,
  localeSelector,
  shouldFilterTokenOpsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import { type HistorySettings, hasUnreadOperations } from './rows/merged-operations.ts'
import { getAddressPoisoningFamilies } from './rows/operation-filter.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    history: HistoryState
  }
}

/** As ISO text; null until the user first looks at the history. */
export type HistoryState = { lastSeenOperationDate: string | null }

export const history = createSlice({
  name: 'history',
  initialState: { lastSeenOperationDate: null } as HistoryState,
  reducers: {
    markOperationsAsSeen: {
      prepare: () => ({ payload: new Date().toISOString() }),
      reducer: (state, { payload: now }: PayloadAction<string>) => {
        state.lastSeenOperationDate = now
      },
    },
    initHistory: (_, { payload }: PayloadAction<HistoryState>) => payload,
  },
})
export const { markOperationsAsSeen, initHistory } = history.actions

export const storedHistory: StoredPart<Partial<HistoryState>> = {
  keyPath: 'history',
  select: ({ history }) => history,
  restore: ({ lastSeenOperationDate }) =>
    typeof lastSeenOperationDate === 'string' ? initHistory({ lastSeenOperationDate }) : undefined,
}

export function lastSeenOperationDateSelector({ history }: RendererState): string | null {
  return history.lastSeenOperationDate
}

export function isDustFilteringEnabledSelector(state: RendererState): boolean {
  return selectFeatureFlag(state, 'zvwDustFiltering').enabled
}

// What the setting that hides small values shows about its limit.

export function dustFilterCounterValueCurrencySelector(
  state: RendererState,
): FiatCurrency | undefined {
  return isDustFilteringEnabledSelector(state) ? counterValueCurrencySelector(state) : undefined
}

export function dustFilterCountervaluesStateSelector(
  state: RendererState,
): CountervaluesState | undefined {
  const currency = dustFilterCounterValueCurrencySelector(state)
  return currency && currency.ticker !== 'USD' ? selectCountervaluesState(state) : undefined
}

export function dustFilterLocaleSelector(state: RendererState): string | undefined {
  return isDustFilteringEnabledSelector(state) ? localeSelector(state) : undefined
}

const hidesSmallValues = (state: RendererState) =>
  isDustFilteringEnabledSelector(state) && hideSmallValueTokenOperationsSelector(state)

export const smallValueFilterInputsSelector = createSelector(
  [
    hidesSmallValues,
    // New rates come every minute, and matter only to this filter.
    state => (hidesSmallValues(state) ? selectCountervaluesState(state) : undefined),
    state => (hidesSmallValues(state) ? counterValueCurrencySelector(state) : undefined),
  ],
  (shouldHideSmallValueTokenOperations, countervaluesState, userCounterValueCurrency) => ({
    shouldHideSmallValueTokenOperations,
    countervaluesState,
    userCounterValueCurrency,
  }),
)

/** What decides which operations the history shows, and which of them wait for confirmations. */
export const historySettingsSelector = createSelector(
  [
    ({ settings }: RendererState) => settings.currenciesSettings,
    shouldFilterTokenOpsSelector,
    state => selectFeatureFlag(state, 'addressPoisoningOperationsFilter'),
    blacklistedTokenIdsSelector,
    smallValueFilterInputsSelector,
  ],
  (
    currenciesSettings,
    shouldFilterTokenOps,
    poisoningFlag,
    hiddenTokenIds,
    smallValues,
  ): HistorySettings => ({
    currenciesSettings,
    shouldFilterTokenOps,
    addressPoisoningFamilies: getAddressPoisoningFamilies(shouldFilterTokenOps, poisoningFlag),
    hiddenTokenIds,
    ...smallValues,
  }),
)

export const hasUnreadOperationsSelector = createSelector(
  [accountsSelector, lastSeenOperationDateSelector, historySettingsSelector],
  hasUnreadOperations,
)
