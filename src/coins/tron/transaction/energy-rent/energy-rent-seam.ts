import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import type { TronIntent } from '../../intent.ts'
import { awaitEnergy, hasEnergy } from './await-energy.ts'
import {
  buildEnergyRentRequest,
  listFeeOptions,
  quoteEnergyRent,
  TRONIFY_FEE_OPTION_ID,
  type TronRentRequest,
} from './rent-offer.ts'
import {
  addSignature,
  classifyRentOrderError,
  getRentPayment,
  placeCheckedOrder,
  type TronRentOrder,
} from './rent-order.ts'
import { fetchRentStatus, type RentTransaction, submitRentPayment } from './rent-service.ts'
import { readRentSettings } from './rent-settings.ts'

/** Somebody lends the energy for a payment in USDT, and is paid in USDT. */
export function createTronifyEnergyRentSeam(currencyId: string): EnergyRentSeam {
  const context = createCoinApiContext(currencyId)
  return {
    feeOptionId: TRONIFY_FEE_OPTION_ID,
    providerName: 'Tronify',
    waivesErrorKeys: ['gasLimit'],
    waivesWarningKeys: ['amount'],
    reservationDedupKey: 'tronify-energy-rent',
    listFeeOptions: async intent => listFeeOptions(context, intent as TronIntent),
    estimateSponsoredFeeQuote: intent => quoteEnergyRent(context, intent as TronIntent),
    buildEnergyRentRequest: (intent, fee) =>
      buildEnergyRentRequest(context, intent as TronIntent, fee),
    craftEnergyRentTransaction: request => placeCheckedOrder(context, request as TronRentRequest),
    classifyRentOrderError,
    rentPayment: order => getRentPayment(order as TronRentOrder),
    getEnergyRentSignaturePayload(transaction) {
      const { raw_data_hex: toSign, txID: paymentTxId } = transaction as RentTransaction
      return { toSign, paymentTxId }
    },
    buildSignedEnergyRentTransaction: (transaction, combined) =>
      addSignature(transaction as RentTransaction, combined),
    submitEnergyRentPayment: async payment =>
      submitRentPayment(await readRentSettings(context), payment),
    getEnergyRentStatus: async order => fetchRentStatus(await readRentSettings(context), order),
    awaitEnergyDelivery: (order, target, options) => awaitEnergy(context, order, target, options),
    isEnergyDelivered: target => hasEnergy(context, target),
  }
}
