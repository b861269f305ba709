import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { RentSettings } from './rent-settings.ts'

// Unverified: no document of the service tells its paths. The fields of an order are its own.

export type RentTerms = {
  payerAddress: string
  receiverAddress: string
  energyNeeded: number
  durationSeconds: number
  extraTrx: number
}

type Price = { payCoinCode: string; payCoinAmt: string | number }
export type PlacedOrder = Price & { orderId: string; transaction: RentTransaction }

/** Not signed yet. */
export type RentTransaction = { txID: string; raw_data_hex: string; [more: string]: unknown }

/** Of all that is posted, this changes nothing. */
const QUOTE = '/quote'

export const fetchRentPrice = (settings: RentSettings, terms: RentTerms): Promise<Price> =>
  ask(settings, QUOTE, describeOrder(terms))

export const placeRentOrder = (settings: RentSettings, terms: RentTerms): Promise<PlacedOrder> =>
  ask(settings, '/order', describeOrder(terms))

export const submitRentPayment = (
  settings: RentSettings,
  payment: { orderId: string; signedTransaction: unknown },
): Promise<unknown> => ask(settings, '/payment', payment)

export async function fetchRentStatus(
  settings: RentSettings,
  order: { orderId: string; payerAddress: string },
): Promise<string> {
  const { orderId, payerAddress: fromAddress } = order
  return (await ask<{ status: string }>(settings, '/status', { orderId, fromAddress })).status
}

async function ask<Answer>(
  { url, sourceFlag }: RentSettings,
  path: string,
  data: object,
): Promise<Answer> {
  const request = { method: 'POST', url: serviceUrl(url, path), data: { ...data, sourceFlag } }
  const isQuestion = path === QUOTE
  return (await network<Answer>({ ...request, timeout: 30_000, isQuestion })).data
}

const DAY = 86_400

/** The service lends for ten minutes, one hour, three hours or whole days. */
const shortPeriods = [
  { until: 600, pledgeHour: '0', pledgeMinute: '10' },
  { until: 3_600, pledgeHour: '1', pledgeMinute: '0' },
  { until: 10_800, pledgeHour: '3', pledgeMinute: '0' },
]

function describeOrder(terms: RentTerms) {
  const { payerAddress, receiverAddress, energyNeeded, durationSeconds, extraTrx } = terms
  const { until: _until, ...short } =
    shortPeriods.find(({ until }) => durationSeconds <= until) ?? {}
  const days = Math.min(30, Math.ceil(durationSeconds / DAY))
  return {
    fromAddress: payerAddress,
    pledgeAddress: receiverAddress,
    pledgeNum: energyNeeded,
    extraTrxNum: String(extraTrx),
    pledgeDay: '0',
    ...('pledgeHour' in short
      ? short
      : { pledgeDay: String(days), pledgeHour: '0', pledgeMinute: '0' }),
  }
}
