import { expect, it } from 'vitest'
import { feeAsset, makeFakeOrder } from './fake-seam.ts'
import { initialRentState, type RentEvent, sponsoredRentReducer } from './rent-state.ts'

const error = new Error('no')
const order = makeFakeOrder({ paymentExpiresAt: 1_000_000 })
const crafted: RentEvent = {
  type: 'CRAFT_SUCCESS',
  order,
  toSign: 'payment',
  rentPayment: { asset: feeAsset, amount: 2n },
  paymentTxId: 'tx1',
  payerAddress: 'me',
  receiverAddress: 'me',
  energyNeeded: 5,
}
const refused: RentEvent = { type: 'CRAFT_FAILURE', error, rejection: null }
const submitFailure = (paymentSent: boolean): RentEvent => ({
  type: 'SUBMIT_FAILURE',
  error,
  paymentSent,
})
const polling: RentEvent = { type: 'POLLING_START' }
const delivered: RentEvent = { type: 'DELIVERY_SUCCESS' }
const undelivered: RentEvent = { type: 'DELIVERY_FAILURE', error }
const success = (signedPaymentTxId = 'tx1'): RentEvent => ({
  type: 'TRANSFER_SUCCESS',
  signedPaymentTxId,
})
const failure = (signedPaymentTxId = 'tx1'): RentEvent => ({
  type: 'TRANSFER_FAILURE',
  error,
  signedPaymentTxId,
})
const retry: RentEvent = { type: 'RETRY' }
const reset: RentEvent = { type: 'RESET' }

const lock = 1_120_000
const sent = [crafted, polling]

it.each<[string, RentEvent[], object]>([
  ['pays, waits and transfers', [...sent, delivered, success()], { phase: 'succeeded', order }],
  ['nothing was paid', [refused], { phase: 'failed', failureKind: 'rentOrder', order: null }],
  ['unsent', [crafted, submitFailure(false)], { phase: 'failed', retryLockedUntil: null }],
  ['maybe sent', [crafted, submitFailure(true)], { phase: 'failed', retryLockedUntil: lock }],
  ['late', [...sent, undelivered], { failureKind: 'delivery', retryLockedUntil: lock }],
  ['too early for a transfer', [...sent, success()], { phase: 'polling' }],
  ['the transfer of another rent', [...sent, delivered, success('tx0')], { phase: 'delivered' }],
  ['its failure', [...sent, delivered, failure('tx0')], { phase: 'delivered' }],
  ['the energy stays', [...sent, delivered, failure(), retry], { phase: 'delivered', order }],
  [
    'a new order',
    [...sent, undelivered, retry],
    { ...initialRentState, phase: 'rentSignature', order: null },
  ],
  ['nothing to retry', [retry], initialRentState],
  ['nothing left to retry', [refused, reset, retry], initialRentState],
])('%s', (_, events, expected) => {
  expect(events.reduce(sponsoredRentReducer, initialRentState)).toMatchObject(expected)
})
