import { log } from '#core/log/log.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import type { PendingRent } from './pending-rents.slice.ts'

/** Milliseconds between two looks, once the service's own wait has ended. */
const LOOK_INTERVAL = 10_000

/** Whether the energy arrives before the rent expires. False as well when nobody waits any more. */
export async function awaitPendingRent(
  seam: EnergyRentSeam,
  { orderId, payerAddress, receiverAddress, energyNeeded, paymentTxId, expiresAt }: PendingRent,
  signal: AbortSignal,
): Promise<boolean> {
  const target = { receiverAddress, energyNeeded }
  const getTimeLeft = () => Math.max(0, expiresAt - Date.now())
  const isThere = () =>
    seam.isEnergyDelivered(target).catch(error => {
      log('sponsored-send', 'pending rent delivery check failed', error)
      return false
    })

  if (await isThere()) return !signal.aborted
  if (signal.aborted) return false
  try {
    const options = { timeoutMs: getTimeLeft(), paymentTxId, signal }
    await seam.awaitEnergyDelivery({ orderId, payerAddress }, target, options)
    return !signal.aborted
  } catch (error) {
    if (signal.aborted) return false
    log('sponsored-send', 'pending rent delivery wait ended', error)
  }
  while (getTimeLeft() > 0) {
    await sleep(Math.min(LOOK_INTERVAL, getTimeLeft()), signal)
    if (signal.aborted) return false
    if (await isThere()) return !signal.aborted
  }
  return false
}

/** Ends at once when the signal is given. */
function sleep(milliseconds: number, signal: AbortSignal): Promise<void> {
  return new Promise(resolve => {
    const timer = setTimeout(wake, milliseconds)
    signal.addEventListener('abort', wake, { once: true })
    function wake() {
      clearTimeout(timer)
      signal.removeEventListener('abort', wake)
      resolve()
    }
  })
}
