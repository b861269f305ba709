import type {
  AssetAmount,
  EnergyRentOrder,
  EnergyRentTarget,
  RentOrderRejection,
} from '#core/model/energy-rent.ts'

/**
 * `rentSignature`: an order is placed and its payment signed. `polling`: the payment went out.
 * `delivered`: the energy is there, so the transfer itself can be signed.
 */
export type RentPhase = 'idle' | 'rentSignature' | 'polling' | 'delivered' | 'succeeded' | 'failed'

type Order = {
  order: EnergyRentOrder
  /** What the device signs to pay for the order. */
  toSign: string
  /** What the order costs. */
  rentPayment: AssetAmount
  payerAddress: string
  paymentTxId: string
} & EnergyRentTarget

type Failure = {
  failureKind: 'rentOrder' | 'delivery' | 'transfer'
  failureError: Error
  /** Why the service refused the order, as far as the user can do something about it. */
  rentOrderRejection: RentOrderRejection | null
  /** Until then an earlier payment may still count: a new order could be paid twice. */
  retryLockedUntil: number | null
}

type OrNull<Fields> = { [Field in keyof Fields]: Fields[Field] | null }

export type SponsoredRentState = { phase: RentPhase } & OrNull<Order> & OrNull<Failure>

export type RentEvent =
  | ({ type: 'CRAFT_SUCCESS' } & Order)
  | { type: 'CRAFT_FAILURE'; error: Error; rejection: RentOrderRejection | null }
  | { type: 'SUBMIT_FAILURE'; error: Error; paymentSent: boolean }
  | { type: 'POLLING_START'; paymentTxId?: string }
  | { type: 'DELIVERY_SUCCESS'; paymentTxId?: string }
  | { type: 'DELIVERY_FAILURE'; error: Error; paymentTxId?: string }
  | { type: 'TRANSFER_SUCCESS'; signedPaymentTxId: string | null }
  | { type: 'TRANSFER_FAILURE'; error: Error; signedPaymentTxId: string | null }
  | { type: 'RETRY' }
  | { type: 'RESET' }

const noFailure: OrNull<Failure> = {
  failureKind: null,
  failureError: null,
  rentOrderRejection: null,
  retryLockedUntil: null,
}

const noOrder: OrNull<Order> = {
  order: null,
  toSign: null,
  rentPayment: null,
  payerAddress: null,
  receiverAddress: null,
  energyNeeded: null,
  paymentTxId: null,
}

export const initialRentState: SponsoredRentState = { phase: 'idle', ...noOrder, ...noFailure }

/** Follows one order of energy up to the transfer that uses it. */
export function sponsoredRentReducer(
  state: SponsoredRentState,
  event: RentEvent,
): SponsoredRentState {
  switch (event.type) {
    case 'CRAFT_SUCCESS': {
      const { type, ...order } = event
      return { ...state, ...order, ...noFailure, phase: 'rentSignature' }
    }
    case 'CRAFT_FAILURE':
      return fail(state, 'rentOrder', event.error, { rentOrderRejection: event.rejection })
    case 'SUBMIT_FAILURE':
      return fail(state, 'rentOrder', event.error, {
        retryLockedUntil: event.paymentSent && state.order ? getEndOfRent(state.order) : null,
      })
    case 'POLLING_START':
      return { ...state, phase: 'polling', paymentTxId: event.paymentTxId ?? state.paymentTxId }
    case 'DELIVERY_SUCCESS':
      return {
        ...state,
        ...noFailure,
        phase: 'delivered',
        paymentTxId: event.paymentTxId ?? state.paymentTxId,
      }
    case 'DELIVERY_FAILURE':
      return fail(state, 'delivery', event.error, {
        paymentTxId: event.paymentTxId ?? state.paymentTxId,
        retryLockedUntil: state.order && getEndOfRent(state.order),
      })
    case 'TRANSFER_SUCCESS':
      return isOwnTransfer(state, event) ? { ...state, ...noFailure, phase: 'succeeded' } : state
    case 'TRANSFER_FAILURE':
      return isOwnTransfer(state, event) ? fail(state, 'transfer', event.error) : state
    case 'RETRY':
      if (!state.failureKind) return state
      // The energy of a failed transfer is still there.
      return state.failureKind === 'transfer'
        ? { ...state, ...noFailure, phase: 'delivered' }
        : { phase: 'rentSignature', ...noOrder, ...noFailure }
    case 'RESET':
      return initialRentState
    default:
      return state
  }
}

/** Milliseconds that the energy may take once the last moment to pay for it has passed. */
const LONGEST_DELIVERY = 120_000

/** When a payment that has brought no energy will bring none any more. */
export function getEndOfRent({ paymentExpiresAt }: EnergyRentOrder): number {
  return paymentExpiresAt + LONGEST_DELIVERY
}

function fail(
  state: SponsoredRentState,
  failureKind: Failure['failureKind'],
  failureError: Error,
  changes: Partial<SponsoredRentState> = {},
): SponsoredRentState {
  return { ...state, ...noFailure, phase: 'failed', failureKind, failureError, ...changes }
}

/** An answer to the transfer of an earlier rent says nothing about this one. */
function isOwnTransfer(
  { phase, paymentTxId }: SponsoredRentState,
  { signedPaymentTxId }: { signedPaymentTxId: string | null },
): boolean {
  return phase === 'delivered' && signedPaymentTxId === paymentTxId
}
