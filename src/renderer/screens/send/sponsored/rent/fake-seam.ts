import type { Asset } from '#core/model/coin-api.ts'
import type { EnergyRentOrder, EnergyRentSeam } from '#core/model/energy-rent.ts'

// Stands in for the service that lends energy, in tests and in the gallery.

export const feeAsset: Asset = {
  type: 'erc20',
  assetReference: '0x00000000000000000000000000000000000000aa',
  unit: { name: 'Test', code: 'TEST', magnitude: 6 },
}

export function makeFakeOrder(fields: Partial<EnergyRentOrder> = {}): EnergyRentOrder {
  return {
    orderId: 'order1',
    transaction: 'payment',
    paymentExpiresAt: Date.now() + 600_000,
    ...fields,
  }
}

/** Lends at once, for two whole tokens. */
export function makeFakeSeam(members: Partial<EnergyRentSeam> = {}): EnergyRentSeam {
  return {
    feeOptionId: 'lender',
    providerName: 'Lender',
    waivesErrorKeys: ['gasLimit'],
    waivesWarningKeys: ['amount'],
    reservationDedupKey: 'lender',
    listFeeOptions: async () => [{ id: 'native' }, { id: 'lender', feeAsset }],
    estimateSponsoredFeeQuote: async () => ({
      value: 2_000_000n,
      originalValue: 3_000_000_000_000_000n,
      feeAsset,
    }),
    buildEnergyRentRequest: async ({ sender }, approvedFee) => ({
      payerAddress: sender,
      receiverAddress: sender,
      energyNeeded: 65_000,
      approvedFee,
    }),
    craftEnergyRentTransaction: async ({ approvedFee }) => makeFakeOrder({ price: approvedFee }),
    classifyRentOrderError: () => null,
    rentPayment: ({ price = 2_000_000n }) => ({ asset: feeAsset, amount: price as bigint }),
    getEnergyRentSignaturePayload: transaction => ({
      toSign: String(transaction),
      paymentTxId: 'payment1',
    }),
    buildSignedEnergyRentTransaction: (transaction, signature) => `${transaction} ${signature}`,
    submitEnergyRentPayment: async () => {},
    getEnergyRentStatus: async () => 'paid',
    awaitEnergyDelivery: async () => {},
    isEnergyDelivered: async () => false,
    ...members,
  }
}
