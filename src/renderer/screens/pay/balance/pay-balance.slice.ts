import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { ALL_STABLECOINS } from '#packages/pay/flow-pay-balance/stablecoin-holdings.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    payCardBalance: PayBalanceState
  }
}

export type PayBalanceState = {
  /** Which stablecoin the balance of the pay page counts: "all", or the id of one. */
  balanceFilter: string
}

const initialState: PayBalanceState = { balanceFilter: ALL_STABLECOINS }

export const payCardBalance = createSlice({
  name: 'payCardBalance',
  initialState,
  reducers: {
    setPayCardBalanceFilter: (_state, { payload }: PayloadAction<string>) => ({
      balanceFilter: payload,
    }),
  },
})
export const { setPayCardBalanceFilter } = payCardBalance.actions

export const selectPayCardBalanceFilter = (state: RendererState): string =>
  state.payCardBalance.balanceFilter

export const storedPayBalance: StoredPart<Partial<PayBalanceState>> = {
  keyPath: 'payCardBalance',
  select: state => state.payCardBalance,
  restore: ({ balanceFilter }) =>
    typeof balanceFilter === 'string' && balanceFilter
      ? setPayCardBalanceFilter(balanceFilter)
      : undefined,
}
