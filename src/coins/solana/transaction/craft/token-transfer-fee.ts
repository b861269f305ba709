import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getEpoch } from '../../node/ask-node.ts'
import { findExtension, type MintAccount } from '../../node/token-lookups.ts'

/** What the issuer of a token keeps of one transfer. Amounts are texts, in the token's smallest unit. */
export type TransferFeeInfo = {
  feePercent: number
  maxTransferFee: string
  transferFee: string
  /** Hundredths of a percent. */
  feeBps: number
  transferAmountIncludingFee: string
  transferAmountExcludingFee: string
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
  return computeTokenTransferFee(amount, useAllAmount, config, await getEpoch(context))
}

/** All of an amount, in `feeBps`. */
const WHOLE = 10_000n

/** The fee comes on top, unless everything is sent: then it comes out of the amount. */
export function computeTokenTransferFee(
  amount: bigint,
  useAllAmount: boolean,
  { newerTransferFee, olderTransferFee }: TransferFeeConfig,
  epoch: number,
): TransferFeeInfo {
  const rule = epoch >= newerTransferFee.epoch ? newerTransferFee : olderTransferFee
  const feeBps = rule.transferFeeBasisPoints
  const most = BigInt(rule.maximumFee)
  const share = BigInt(feeBps)
  const computed = useAllAmount ? divideUp(amount * share, WHOLE) : findFeeOnTop(amount, share)
  const fee = computed === undefined || computed > most ? most : computed
  return {
    feePercent: bpsToPercent(feeBps),
    maxTransferFee: String(most),
    transferFee: String(fee),
    feeBps,
    transferAmountIncludingFee: String(useAllAmount ? amount : amount + fee),
    transferAmountExcludingFee: String(amount - fee),
  }
}

/** Undefined where the issuer keeps everything up to the highest fee. */
function findFeeOnTop(amount: bigint, share: bigint): bigint | undefined {
  const kept = WHOLE - share
  return kept === 0n ? undefined : divideUp(amount * WHOLE, kept) - amount
}

const divideUp = (value: bigint, by: bigint): bigint => (value + by - 1n) / by

export const bpsToPercent = (bps: number): number => bps / 100
