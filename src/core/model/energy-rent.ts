import type { Asset, FeeOption, Intent } from './coin-api.ts'

export type AssetAmount = { asset: Asset; amount: bigint }
export type EnergyRentTarget = { receiverAddress: string; energyNeeded: number }
export type EnergyRentPayer = { orderId: string; payerAddress: string }

export type EnergyRentRequest = EnergyRentTarget & {
  payerAddress: string
  [detail: string]: unknown
}

export type EnergyRentOrder = {
  orderId: string
  /** The payment to sign, in the family's own form. */
  transaction: unknown
  /** In milliseconds since the epoch. */
  paymentExpiresAt: number
  [price: string]: unknown
}

export type RentOrderRejection =
  { reason: 'insufficientBalance' } | { reason: 'priceAboveApproved'; offered: AssetAmount }

/** Someone else lends what a transfer burns, for a payment in a token. */
export type EnergyRentSeam = {
  /** Which of the fee options is the sponsored one. */
  feeOptionId: string
  providerName: string
  /** Status fields whose errors and warnings do not count while the fee is sponsored. */
  waivesErrorKeys: string[]
  waivesWarningKeys: string[]
  reservationDedupKey: string
  listFeeOptions(intent: Intent): Promise<FeeOption[]>
  estimateSponsoredFeeQuote(
    intent: Intent,
  ): Promise<{ value: bigint; originalValue: bigint; feeAsset: Asset }>
  buildEnergyRentRequest(intent: Intent, approvedFee: bigint): Promise<EnergyRentRequest>
  craftEnergyRentTransaction(request: EnergyRentRequest): Promise<EnergyRentOrder>
  classifyRentOrderError(error: unknown): RentOrderRejection | null
  rentPayment(order: EnergyRentOrder): AssetAmount
  getEnergyRentSignaturePayload(transaction: unknown): { toSign: string; paymentTxId: string }
  buildSignedEnergyRentTransaction(transaction: unknown, signature: string): unknown
  submitEnergyRentPayment(o: { orderId: string; signedTransaction: unknown }): Promise<unknown>
  getEnergyRentStatus(payer: EnergyRentPayer): Promise<string>
  awaitEnergyDelivery(
    payer: EnergyRentPayer,
    target: EnergyRentTarget,
    options?: {
      intervalMs?: number
      timeoutMs?: number
      maxConsecutiveErrors?: number
      signal?: AbortSignal
      paymentTxId?: string
    },
  ): Promise<void>
  isEnergyDelivered(target: EnergyRentTarget): Promise<boolean>
}
