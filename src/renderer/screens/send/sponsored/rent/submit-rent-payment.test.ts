import { expect, it, vi } from 'vitest'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { makeFakeOrder, makeFakeSeam } from './fake-seam.ts'
import { createGenerations } from './generation.ts'
import { submitRentPayment } from './submit-rent-payment.ts'

const fail = () => Promise.reject(new Error('no answer'))

type Circumstances = Partial<EnergyRentSeam> & {
  expiresIn?: number
  isHeld?: boolean
  closesMeanwhile?: boolean
}

async function submit({
  expiresIn = 600_000,
  isHeld = false,
  closesMeanwhile = false,
  ...members
}: Circumstances) {
  const seam = makeFakeSeam(members)
  const reserveRentPayment = vi.fn(async () => {})
  const { submitEnergyRentPayment } = seam
  const submitted = vi.fn<typeof submitEnergyRentPayment>(async order => {
    // What is paid must be known before.
    expect(reserveRentPayment).toHaveBeenCalledOnce()
    return submitEnergyRentPayment(order)
  })
  seam.submitEnergyRentPayment = submitted
  const dispatch = vi.fn()
  const markSent = vi.fn()
  const generations = createGenerations(dispatch)
  const generation = generations.start()
  const result = submitRentPayment(
    'signature',
    {
      getSeam: async () => seam,
      order: makeFakeOrder({ paymentExpiresAt: Date.now() + expiresIn }),
      payerAddress: 'me',
      paymentTxId: 'tx1',
      target: { receiverAddress: 'me', energyNeeded: 5 },
      acquireHold: () => {
        if (closesMeanwhile) generations.end()
        return !isHeld
      },
      reserveRentPayment,
      markSent,
    },
    generation,
  )
  return {
    isWaiting: (await result) === seam,
    submissions: submitted.mock.calls.length,
    event: dispatch.mock.calls[0]?.[0],
    sent: markSent.mock.calls,
  }
}

const unsent = { type: 'SUBMIT_FAILURE', paymentSent: false }

it.each<[string, Circumstances, object]>([
  ['went out', {}, { isWaiting: true, submissions: 1, event: undefined, sent: [[]] }],
  ['too late', { expiresIn: 29_000 }, { submissions: 0, event: unsent, sent: [] }],
  ['another is pending', { isHeld: true }, { submissions: 0, event: unsent, sent: [] }],
  [
    'no answer, but the energy is there',
    { submitEnergyRentPayment: fail, isEnergyDelivered: async () => true },
    { isWaiting: false, event: { type: 'DELIVERY_SUCCESS', paymentTxId: 'tx1' }, sent: [[]] },
  ],
  [
    'no answer at all',
    { submitEnergyRentPayment: fail, getEnergyRentStatus: fail, isEnergyDelivered: fail },
    { event: { type: 'DELIVERY_FAILURE' }, sent: [[]] },
  ],
  [
    'refused',
    { submitEnergyRentPayment: fail, getEnergyRentStatus: async () => 'failed' },
    { event: { type: 'SUBMIT_FAILURE', paymentSent: true }, sent: [[true]] },
  ],
  [
    'went out while the dialog closed',
    { closesMeanwhile: true },
    { isWaiting: false, submissions: 1, event: undefined, sent: [[]] },
  ],
])('the payment %s', async (_, circumstances, expected) => {
  expect(await submit(circumstances)).toMatchObject(expected)
})
