import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { TezosConfig } from '../config.ts'
import type { StepResult } from '../node/ask-node.ts'
import type { Step } from './encode-transaction.ts'

// What an account pays: the baker for its work, and the chain for each byte that it keeps for good.

/** In the smallest unit. */
const BYTE = 250n
const NEW_ACCOUNT = 257n

export type Limits = { gasLimit: bigint; storageLimit: bigint }
export type RevealLimits = Limits & { fee: bigint }

/** Of the operation that tells the chain an account's key. All of them are alike. */
export async function getRevealLimits(context: CoinApiContext): Promise<RevealLimits> {
  const { fees }: TezosConfig = await context.config()
  return {
    fee: BigInt(Math.max(400, fees.minFees)),
    gasLimit: BigInt(fees.minRevealGasLimit),
    storageLimit: BigInt(fees.minStorageLimit),
  }
}

export const getStorageCost = ({ storageLimit }: Pick<Limits, 'storageLimit'>): bigint =>
  storageLimit * BYTE

/** What contracts store may grow by some bytes until it is done; an account has one size. */
export function readLimits(results: readonly StepResult[], step: Step): Limits {
  const milligas = results.reduce((sum, { consumed_milligas = 0 }) => sum + consumed_milligas, 0)
  const bytes = results.reduce((sum, result) => {
    const { allocated_destination_contract: isNew, originated_contracts = [] } = result
    const opened = BigInt(originated_contracts.length + (isNew ? 1 : 0))
    return sum + BigInt(result.paid_storage_size_diff ?? 0) + opened * NEW_ACCOUNT
  }, 0n)
  const isCall = step.kind === 'transaction' && !!step.parameters
  return {
    gasLimit: BigInt(Math.ceil(milligas / 1000)) + 100n,
    storageLimit: isCall && bytes > 0n ? bytes + 20n : bytes,
  }
}

/** For what no node has tried. */
export const usualLimits: Limits = { gasLimit: 5000n, storageLimit: 0n }

/** Bakers ask for a little less. */
export function getBakerFee({ gasLimit }: Limits, size: number, least: number): bigint {
  const fee = (gasLimit + 9n) / 10n + BigInt(size) + 120n
  return fee > BigInt(least) ? fee : BigInt(least)
}
