import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { EnergyRentTarget } from '#core/model/energy-rent.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    pendingRents: PendingRentsState
  }
}

/** Energy that was paid for, or is being paid for, and may still come. */
export type PendingRent = EnergyRentTarget & {
  paymentTxId: string
  orderId: string
  payerAddress: string
  /** In milliseconds since the epoch. From then on nothing can be expected any more. */
  expiresAt: number
  /** The service has not yet confirmed that it took the payment. */
  submitting: boolean
  /** The service says that it will not deliver. The money may be gone all the same. */
  hasFailed?: boolean
  /** In milliseconds since the epoch: nobody waits for it any more. */
  deliveredAt?: number
}

/** By account. It outlives the dialog and the page, so that nobody pays twice. */
type PendingRentsState = Record<string, PendingRent>

type Change = { accountId: string; paymentTxId: string; changes: Partial<PendingRent> }

export const pendingRents = createSlice({
  name: 'pendingRents',
  initialState: {} as PendingRentsState,
  reducers: {
    addPendingRent: (
      state,
      { payload: { accountId, rent } }: PayloadAction<{ accountId: string; rent: PendingRent }>,
    ) => ({ ...state, [accountId]: rent }),
    /** Nothing when the account waits for another rent by now. */
    changePendingRent(
      state,
      { payload: { accountId, paymentTxId, changes } }: PayloadAction<Change>,
    ) {
      const rent = state[accountId]
      return rent?.paymentTxId === paymentTxId
        ? { ...state, [accountId]: { ...rent, ...changes } }
        : state
    },
    importPendingRents: (_state, { payload }: PayloadAction<PendingRentsState>) => payload,
  },
})
export const { addPendingRent, changePendingRent, importPendingRents } = pendingRents.actions

/** While there is one, nothing may be paid for another. */
export function findPendingRent(state: RendererState, accountId: string): PendingRent | undefined {
  const rent = state.pendingRents[accountId]
  return rent && !rent.deliveredAt && rent.expiresAt > Date.now() ? rent : undefined
}

export const storedPendingRents: StoredPart<PendingRentsState> = {
  keyPath: 'pendingRents',
  select: state => state.pendingRents,
  restore(stored) {
    const open = Object.entries(stored).filter(([, { expiresAt }]) => expiresAt > Date.now())
    // Whoever was paying has ended with the page: the energy alone tells whether it was paid.
    return importPendingRents(
      Object.fromEntries(open.map(([id, rent]) => [id, { ...rent, submitting: false }])),
    )
  },
}
