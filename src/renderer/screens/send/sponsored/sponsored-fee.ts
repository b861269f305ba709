import { createContext, use } from 'react'
import type { Asset } from '#core/model/coin-api.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { SponsoredFeeAmounts } from './quote/sponsored-fee-amounts.ts'
import type { SponsoredRentState } from './rent/rent-state.ts'

/** What the steps know of a fee that someone else pays in the chain's coin, for a token. */
export type SponsoredFee = {
  /** Whether it is offered for this transaction. */
  available: boolean
  loading: boolean
  /** The transaction uses it. */
  isSelected: boolean
  sponsoredOptionId: string
  selectSponsored(): void
  selectStandard(): void
  feeAsset: Asset | null
  /** Of the asset in which the sponsored fee is paid, and of the chain's own coin. */
  feeCurrencyTicker: string
  nativeTicker: string
  providerName: string
  amounts: SponsoredFeeAmounts | null
  /** What it saves, in the user's currency; null when it saves nothing. */
  savings: string | null
  /** The token account cannot pay it beside the transfer. */
  isUnaffordable: boolean
  /** Energy that was paid for earlier is still on its way: wait for it, and the transfer is free. */
  isRentArriving: boolean

  /** The status without the problems that do not count while the fee is sponsored. */
  withoutWaivedProblems(status: TransactionStatus): TransactionStatus
  /**
   * In place of the step `SIGNATURE` when the fee is selected: orders the energy and has it paid for. The
   * dialog then follows by itself, up to the signature of the transfer. False when it cannot start yet.
   */
  startRent(): boolean

  rent: SponsoredRentState
  /** The device has signed the payment for the energy, or has not. */
  payRent(signature: string): void
  refuseRent(error: Error): void
  retryRent(): void
  /** Back to the amount, with the standard fee. */
  cancelRent(): void
}

export const SponsoredFeeContext = createContext<SponsoredFee | null>(null)

export function useSponsoredFee(): SponsoredFee {
  const sponsoredFee = use(SponsoredFeeContext)
  if (!sponsoredFee) throw new Error('This belongs under a SponsoredFeeProvider')
  return sponsoredFee
}
