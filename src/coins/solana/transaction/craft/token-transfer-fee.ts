import { BigNumber } from '#core/amounts/big-number.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getEpoch } from '../../node/ask-node.ts'
import { findExtension, type MintAccount } from '../../node/token-lookups.ts'

/** What the issuer of a token keeps of one transfer. Amounts are in the token's smallest unit. */
export type TransferFeeInfo = {
  feePercent: number
  maxTransferFee: number
  transferFee: number
  /** Hundredths of a percent. */
  feeBps: number
  transferAmountIncludingFee: number
  transferAmountExcludingFee: number
}

type FeeRule = { epoch: number; maximumFee: number; transferFeeBasisPoints: number }
export type TransferFeeConfig = { newerTransferFee: FeeRule; olderTransferFee: FeeRule }

/** Undefined for a token whose issuer takes nothing. */
export async function getTokenTransferFee(
  context: CoinApiContext,
  mint: MintAccount,
  { amount, useAllAmount = false }: { amount: bigint; useAllAmount?: boolean },
): Promise<TransferFeeInfo | undefined> {
  const config = findExtension<TransferFeeConfig>(mint, 'transferFeeConfig')
  if (!config) return undefined
  return computeTokenTransferFee(Number(amount), useAllAmount, config, await getEpoch(context))
}

/** The fee comes on top, unless everything is sent: then it comes out of the amount. */
export function computeTokenTransferFee(
  amount: number,
  useAllAmount: boolean,
  { newerTransferFee, olderTransferFee }: TransferFeeConfig,
  epoch: number,
): TransferFeeInfo {
  const rule = epoch >= newerTransferFee.epoch ? newerTransferFee : olderTransferFee
  const { maximumFee, transferFeeBasisPoints: feeBps } = rule
  const kept = new BigNumber(10_000 - feeBps).div(10_000)
  const shared = { feePercent: bpsToPercent(feeBps), maxTransferFee: maximumFee, feeBps }
  const roundUp = (value: BigNumber) => value.integerValue(BigNumber.ROUND_CEIL).toNumber()
  if (useAllAmount) {
    const fee = Math.min(roundUp(new BigNumber(amount).times(feeBps).div(10_000)), maximumFee)
    return {
      ...shared,
      transferFee: fee,
      transferAmountIncludingFee: amount,
      transferAmountExcludingFee: amount - fee,
    }
  }
  const gross = kept.isZero() ? Number.POSITIVE_INFINITY : roundUp(new BigNumber(amount).div(kept))
  const fee = Math.min(gross - amount, maximumFee)
  return {
    ...shared,
    transferFee: fee,
    transferAmountIncludingFee: amount + fee,
    transferAmountExcludingFee: amount - fee,
  }
}

export const bpsToPercent = (bps: number): number => bps / 100
