import { defer, firstValueFrom, timeout } from 'rxjs'
import { delay } from '#core/async/retry.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { EnergyRentPayer, EnergyRentSeam, EnergyRentTarget } from '#core/model/energy-rent.ts'
import { fetchResources } from '../../node/accounts.ts'
import { EnergyRentError, EnergyRentTimeout } from './rent-errors.ts'
import { fetchRentStatus } from './rent-service.ts'
import { readRentSettings } from './rent-settings.ts'

export async function hasEnergy(
  context: CoinApiContext,
  { receiverAddress, energyNeeded }: EnergyRentTarget,
): Promise<boolean> {
  const { energyLimit, energyUsed } = await fetchResources(context, receiverAddress)
  return positive(energyLimit - energyUsed) >= BigInt(energyNeeded)
}

type Options = Parameters<EnergyRentSeam['awaitEnergyDelivery']>[2]

/** Ends when the energy is there; throws when it will not come, or not in time. */
export async function awaitEnergy(
  context: CoinApiContext,
  order: EnergyRentPayer,
  target: EnergyRentTarget,
  options: Options = {},
): Promise<void> {
  const { intervalMs = 3000, timeoutMs = 120_000, maxConsecutiveErrors = 5 } = options
  const { paymentTxId = '', signal } = options
  const deadline = Date.now() + timeoutMs
  const getTimeLeft = () => Math.max(0, deadline - Date.now())
  const giveUp = (cause?: unknown): never => {
    throw new EnergyRentTimeout('The energy has not arrived', { paymentTxId }, { cause })
  }
  let errors = 0
  while (getTimeLeft() > 0) {
    signal?.throwIfAborted()
    try {
      // A question that nobody answers must not hold up the end.
      const look = defer(() => findState(context, order, target)).pipe(timeout(getTimeLeft()))
      const state = await firstValueFrom(look)
      if (state === 'delivered') return
      if (state === 'failed') throw new EnergyRentError('Energy rent order failed', order)
      errors = 0
    } catch (error) {
      if (isErrorNamed(error, 'EnergyRentError')) throw error
      if (++errors > maxConsecutiveErrors) giveUp(error)
    }
    await delay(Math.min(intervalMs, getTimeLeft()))
  }
  signal?.throwIfAborted()
  giveUp()
}

type State = 'delivered' | 'failed' | 'pending'

async function findState(
  context: CoinApiContext,
  order: EnergyRentPayer,
  target: EnergyRentTarget,
): Promise<State> {
  if (await hasEnergy(context, target)) return 'delivered'
  try {
    const status = await fetchRentStatus(await readRentSettings(context), order)
    return status === 'failed' ? 'failed' : 'pending'
  } catch {
    // The chain has the last word, not the service.
    return 'pending'
  }
}
