import { useEffect, useReducer, useRef, useState } from 'react'
import { writePayment } from '#core/bridges/sending.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { Intent } from '#core/model/coin-api.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { flushKey } from '#renderer/shell/persistence/key-writer.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { createGenerations, type Generation } from './generation.ts'
import {
  addPendingRent,
  changePendingRent,
  findPendingRent,
  storedPendingRents,
} from './pending-rents.slice.ts'
import { type Delivery, pollEnergyDelivery } from './poll-energy-delivery.ts'
import { EarlierRentPending, RentedEnergyLapsed, SponsoredFeeUnavailable } from './rent-errors.ts'
import {
  getEndOfRent,
  initialRentState,
  type RentEvent,
  type SponsoredRentState,
  sponsoredRentReducer,
} from './rent-state.ts'
import { withRentPayment } from './reserve-rent-payment.ts'
import { submitRentPayment } from './submit-rent-payment.ts'

/** What the user has agreed to pay for, and how much at most. */
export type RentAgreement = { intent: Intent; approvedFee: bigint }

type Options = {
  mainAccount: Account | undefined
  getSeam(): Promise<EnergyRentSeam | undefined>
}

/**
 * Orders the energy for one transfer, pays for it and waits for it:
 *
 * | phase           | what happens                          | then                                 |
 * | --------------- | ------------------------------------- | ------------------------------------ |
 * | `idle`          | `start` places the order              | `rentSignature`                      |
 * | `rentSignature` | the device signs the payment, or not  | `pay`: `polling`; `refuse`: `failed` |
 * | `polling`       | the energy is on its way              | `delivered`                          |
 * | `delivered`     | the flow signs and sends the transfer | `succeeded`                          |
 * | `failed`        | `retry` looks into `nextTries`        | any but `idle` and `succeeded`       |
 */
export function useSponsoredRent({ mainAccount, getSeam }: Options) {
  const accountId = mainAccount?.id ?? ''
  const store = useAppStore()
  const [state, dispatch] = useReducer(sponsoredRentReducer, initialRentState)
  const [generations] = useState(() => createGenerations(dispatch))
  useEffect(() => generations.end, [generations])
  const agreement = useRef<RentAgreement>(undefined)
  const submittedOrderId = useRef<string>(undefined)

  const findEarlier = () => findPendingRent(store.getState(), accountId)

  async function placeOrder(generation: Generation) {
    let seam: EnergyRentSeam | undefined
    tryPausedServices()
    try {
      if (!agreement.current) throw new SponsoredFeeUnavailable()
      if (findEarlier()) throw new EarlierRentPending()
      const { intent, approvedFee } = agreement.current
      seam = await getSeam()
      if (!seam) throw new SponsoredFeeUnavailable()
      const request = await seam.buildEnergyRentRequest(intent, approvedFee)
      if (generation.isOver()) return
      const { payerAddress, receiverAddress, energyNeeded } = request
      const order = await seam.craftEnergyRentTransaction(request)
      generation.dispatch({
        type: 'CRAFT_SUCCESS',
        order,
        ...seam.getEnergyRentSignaturePayload(order.transaction),
        rentPayment: seam.rentPayment(order),
        payerAddress,
        receiverAddress,
        energyNeeded,
      })
    } catch (thrown) {
      const error = toError(thrown)
      log('sponsored-send', 'rent order failed', error)
      const rejection = seam?.classifyRentOrderError(error) ?? null
      generation.dispatch({ type: 'CRAFT_FAILURE', error, rejection })
    }
  }

  /** The device has signed the payment. */
  async function pay(signature: string) {
    const delivery = getDelivery(state)
    const { rentPayment } = state
    if (!delivery || !rentPayment || submittedOrderId.current === delivery.order.orderId) return
    const { order, payerAddress, paymentTxId, target } = delivery
    submittedOrderId.current = order.orderId
    const generation = generations.getCurrent()
    const seam = await submitRentPayment(
      signature,
      {
        ...delivery,
        getSeam,
        acquireHold() {
          if (findEarlier()) return false
          const paid = { payerAddress, paymentTxId, orderId: order.orderId }
          const rent = { ...target, ...paid, expiresAt: getEndOfRent(order), submitting: true }
          store.dispatch(addPendingRent({ accountId, rent }))
          return true
        },
        async reserveRentPayment() {
          await writePayment(accountId, account =>
            withRentPayment(account, { rentPayment, payerAddress, paymentTxId }),
          )
          await flushKey('app', storedPendingRents.keyPath)
        },
        markSent(hasFailed = false) {
          const changes = { submitting: false, hasFailed }
          store.dispatch(changePendingRent({ accountId, paymentTxId, changes }))
        },
      },
      generation,
    )
    if (seam) await pollEnergyDelivery(seam, delivery, generation)
  }

  async function retry() {
    const { failureKind, retryLockedUntil, rentOrderRejection } = state
    if (!failureKind) return
    const generation = generations.start()
    const mayHaveEnergy = failureKind === 'transfer' || retryLockedUntil !== null
    const hasEnergy = mayHaveEnergy ? await findEnergy(state, getSeam) : undefined
    const next = nextTries[failureKind](hasEnergy)
    const isOrderedAnew = next.type === 'RETRY' && failureKind !== 'transfer'
    if (isOrderedAnew && agreement.current && rentOrderRejection?.reason === 'priceAboveApproved') {
      agreement.current.approvedFee = rentOrderRejection.offered.amount
    }
    generation.dispatch(next)
    if (isOrderedAnew && !generation.isOver()) await placeOrder(generation)
  }

  // An energy that has come is nothing to wait for in the next opening.
  const { phase, paymentTxId } = state
  useEffect(() => {
    if (phase !== 'delivered' || !paymentTxId) return
    const changes = { deliveredAt: Date.now() }
    store.dispatch(changePendingRent({ accountId, paymentTxId, changes }))
  }, [phase, accountId, paymentTxId, store])

  return {
    state,
    dispatch: dispatch as (event: RentEvent) => void,
    start(agreed: RentAgreement) {
      agreement.current = agreed
      void placeOrder(generations.start())
    },
    pay: (signature: string) => void pay(signature),
    /** The device did not sign: nothing was paid. */
    refuse: (error: Error) => dispatch({ type: 'SUBMIT_FAILURE', error, paymentSent: false }),
    retry: () => void retry(),
    reset() {
      generations.end()
      dispatch({ type: 'RESET' })
    },
  }
}

// The service may have been late. Nobody should pay twice for what is there by now.
const orderUnlessDelivered = (hasEnergy?: boolean): RentEvent =>
  hasEnergy ? { type: 'DELIVERY_SUCCESS' } : { type: 'RETRY' }

/** What comes after a failure, by what has failed and whether the account has the energy. */
const nextTries: Record<
  NonNullable<SponsoredRentState['failureKind']>,
  (hasEnergy?: boolean) => RentEvent
> = {
  rentOrder: orderUnlessDelivered,
  delivery: orderUnlessDelivered,
  transfer: hasEnergy =>
    hasEnergy === false
      ? { type: 'DELIVERY_FAILURE', error: new RentedEnergyLapsed() }
      : { type: 'RETRY' },
}

/** Whether the account has the energy for the transfer; undefined when nobody can tell. */
async function findEnergy(
  state: SponsoredRentState,
  getSeam: Options['getSeam'],
): Promise<boolean | undefined> {
  const delivery = getDelivery(state)
  if (!delivery) return undefined
  try {
    return await (await getSeam())?.isEnergyDelivered(delivery.target)
  } catch {
    // Without a connection the next step fails too, and says so.
    return undefined
  }
}

function getDelivery(state: SponsoredRentState): Delivery | null {
  const { order, payerAddress, paymentTxId, receiverAddress, energyNeeded } = state
  if (!order || !payerAddress || !paymentTxId || !receiverAddress || energyNeeded === null) {
    return null
  }
  return { order, payerAddress, paymentTxId, target: { receiverAddress, energyNeeded } }
}
