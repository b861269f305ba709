import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { CountervaluesState, PairRates, RateHistory } from './rates.ts'

export { countervaluePairId } from './rates.ts'

/** `latest` is null when the service has no price any more. */
export type RatesUpdate = Record<
  string,
  { latest?: PairRates['latest'] | null; history?: RateHistory }
>

export const countervaluesRates = createSlice({
  name: 'countervalues',
  initialState: {} as CountervaluesState,
  reducers: {
    /** Stored rates, so that values show before the first answer of the service. */
    importRates: (_state, { payload }: PayloadAction<CountervaluesState>) => payload,
    wipe: () => ({}),
    receiveRates: (state, { payload }: PayloadAction<RatesUpdate>) => ({
      ...state,
      ...Object.fromEntries(
        Object.entries(payload).map(([pairId, { latest, history }]) => [
          pairId,
          {
            latest: latest === undefined ? state[pairId]?.latest : (latest ?? undefined),
            history: history ?? state[pairId]?.history,
          },
        ]),
      ),
    }),
  },
})

export const { importRates, wipe, receiveRates } = countervaluesRates.actions

export function selectCountervaluesState(state: {
  countervalues: CountervaluesState
}): CountervaluesState {
  return state.countervalues
}
