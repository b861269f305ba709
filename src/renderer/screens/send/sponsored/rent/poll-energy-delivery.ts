import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { EnergyRentOrder, EnergyRentSeam, EnergyRentTarget } from '#core/model/energy-rent.ts'
import type { Generation } from './generation.ts'
import { isEnergyThere } from './submit-rent-payment.ts'

export type Delivery = {
  order: EnergyRentOrder
  payerAddress: string
  paymentTxId: string
  target: EnergyRentTarget
}

/** Waits until the energy that was paid for has arrived. Says nothing once the attempt is over. */
export async function pollEnergyDelivery(
  seam: EnergyRentSeam,
  { order: { orderId }, payerAddress, paymentTxId, target }: Delivery,
  generation: Generation,
): Promise<void> {
  const { dispatch, signal } = generation
  dispatch({ type: 'POLLING_START', paymentTxId })
  try {
    await seam.awaitEnergyDelivery({ orderId, payerAddress }, target, { paymentTxId, signal })
    dispatch({ type: 'DELIVERY_SUCCESS', paymentTxId })
  } catch (thrown) {
    if (signal.aborted) return
    const error = toError(thrown)
    log('sponsored-send', 'energy delivery failed', error)
    // It may have come at the last moment.
    const isDelivered = await isEnergyThere(seam, target)
    dispatch(
      isDelivered
        ? { type: 'DELIVERY_SUCCESS', paymentTxId }
        : { type: 'DELIVERY_FAILURE', error, paymentTxId },
    )
  }
}
