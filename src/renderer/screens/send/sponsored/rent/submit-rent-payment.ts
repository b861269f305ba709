import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { EnergyRentOrder, EnergyRentSeam, EnergyRentTarget } from '#core/model/energy-rent.ts'
import type { Generation } from './generation.ts'
import { EarlierRentPending, RentPaymentTooLate, SponsoredFeeUnavailable } from './rent-errors.ts'
import type { RentEvent } from './rent-state.ts'

/** Milliseconds that a payment needs to reach the service in time. */
const TIME_TO_SUBMIT = 30_000

export type RentPaymentContext = {
  getSeam(): Promise<EnergyRentSeam | undefined>
  order: EnergyRentOrder
  payerAddress: string | null
  paymentTxId: string
  target: EnergyRentTarget | null
  /** False when the account already waits for another rent. Then nothing is paid. */
  acquireHold(): boolean
  /** Sets aside what is about to be paid. Settles once that is on the disk. */
  reserveRentPayment(): Promise<void>
  /** It was paid, or may have been. */
  markSent(sentButFailed?: boolean): void
}

type SubmitFailure = Extract<
  RentEvent,
  { type: 'DELIVERY_SUCCESS' | 'DELIVERY_FAILURE' | 'SUBMIT_FAILURE' }
>

/**
 * Hands the signed payment to the service. Gives the seam to wait with, or null when there is nothing to
 * wait for. A payment that may have gone out is never taken for one that did not.
 */
export async function submitRentPayment(
  signature: string,
  context: RentPaymentContext,
  generation: Generation,
): Promise<EnergyRentSeam | null> {
  const { order, markSent } = context
  let seam: EnergyRentSeam | undefined
  let submitAttempted = false
  try {
    seam = await context.getSeam()
    if (generation.isOver()) return null
    if (!seam) throw new SponsoredFeeUnavailable()
    if (Date.now() >= order.paymentExpiresAt - TIME_TO_SUBMIT) throw new RentPaymentTooLate()
    const signedTransaction = seam.buildSignedEnergyRentTransaction(order.transaction, signature)
    if (!context.acquireHold()) throw new EarlierRentPending()
    await context.reserveRentPayment()
    submitAttempted = true
    await seam.submitEnergyRentPayment({ orderId: order.orderId, signedTransaction })
    markSent()
    return generation.isOver() ? null : seam
  } catch (thrown) {
    const error = toError(thrown)
    log('sponsored-send', 'rent payment submit failed', error)
    const { orderId } = order
    const event = await classifySubmitFailure(error, { ...context, submitAttempted, seam, orderId })
    if (event.type !== 'SUBMIT_FAILURE') markSent()
    else if (event.paymentSent) markSent(true)
    generation.dispatch(event)
    return null
  }
}

type Attempt = Pick<RentPaymentContext, 'payerAddress' | 'paymentTxId' | 'target'> & {
  submitAttempted: boolean
  seam: EnergyRentSeam | undefined
  orderId: string
}

/** What a failed submission means for the money. */
export async function classifySubmitFailure(
  error: Error,
  { submitAttempted, seam, orderId, payerAddress, paymentTxId, target }: Attempt,
): Promise<SubmitFailure> {
  if (!submitAttempted || !seam) return { type: 'SUBMIT_FAILURE', error, paymentSent: false }
  const [hasOrderFailed, isDelivered] = await Promise.all([
    payerAddress !== null && isOrderFailed(seam, { orderId, payerAddress }),
    target !== null && isEnergyThere(seam, target),
  ])
  if (isDelivered) return { type: 'DELIVERY_SUCCESS', paymentTxId }
  if (!hasOrderFailed) return { type: 'DELIVERY_FAILURE', error, paymentTxId }
  return { type: 'SUBMIT_FAILURE', error, paymentSent: true }
}

/** An order whose status nobody knows may still be delivered. */
async function isOrderFailed(
  seam: EnergyRentSeam,
  order: { orderId: string; payerAddress: string },
): Promise<boolean> {
  return seam.getEnergyRentStatus(order).then(
    status => status === 'failed',
    () => false,
  )
}

export async function isEnergyThere(
  seam: EnergyRentSeam,
  target: EnergyRentTarget,
): Promise<boolean> {
  return seam.isEnergyDelivered(target).catch(() => false)
}
