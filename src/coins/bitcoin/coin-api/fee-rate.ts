import { BigNumber } from '#core/amounts/big-number.ts'
import type { Explorer } from '../node/explorer.ts'
import { computeFeeLevels, speeds } from '../node/network-info.ts'
import type { FeeSpeed } from '../transaction.ts'

export type FeeChoice = {
  /** `custom` is a rate that someone typed, which may be too low. */
  feesStrategy?: string
  feePerByte?: bigint
}

/** In whole satoshis per virtual byte. */
export type FeeRates = { feePerByte: bigint; relayFeePerByte: bigint }

export async function resolveFeeRate(
  explorer: Explorer,
  { feesStrategy = 'medium', feePerByte: given }: FeeChoice,
): Promise<FeeRates> {
  const isCustom = feesStrategy === 'custom'
  const needsEstimates = !isCustom && given === undefined
  const [{ relayFee }, fees] = await Promise.all([
    explorer.getRelayFees(),
    needsEstimates ? explorer.getFees() : undefined,
  ])
  const leastRate = BigNumber.max(relayFee, 1)
  const relayFeePerByte = BigInt(Math.ceil(leastRate.toNumber()))
  if (isCustom) return { feePerByte: given ?? relayFeePerByte, relayFeePerByte }
  const chosen = fees ? chooseLevel(computeFeeLevels(fees, leastRate), feesStrategy) : given
  const feePerByte = chosen && chosen > relayFeePerByte ? chosen : relayFeePerByte
  return { feePerByte, relayFeePerByte }
}

function chooseLevel(levels: number[], strategy: string): bigint {
  const level = levels[speeds.indexOf(strategy as FeeSpeed)]
  if (level === undefined) throw new Error(`unknown fees strategy: ${strategy}`)
  return BigInt(level)
}
