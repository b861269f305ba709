import { toError } from '#core/errors/typed-error.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { L1DataFeeError } from '../errors.ts'
import type { NodeApi } from '../node/node-api.ts'
import { serializeFields, type TransactionFields } from './serialize-transaction.ts'

/** As long as a real one, which is what a rollup charges for. */
const placeholder = { r: `0x${'f'.repeat(64)}`, s: `0x${'f'.repeat(64)}`, v: 27n } as const

/** What a rollup charges for the data of a transaction; 0 on all other chains. */
export async function estimateL1DataFee(
  { name, chainId }: EvmCurrencyConfig,
  node: NodeApi,
  fields: TransactionFields,
): Promise<bigint> {
  const serialized = trySerialize(fields)
  if (!serialized) return 0n
  try {
    const fees = await Promise.all([
      node.getOptimismAdditionalFees(serialized),
      node.getScrollAdditionalFees(serialized),
    ])
    return fees[0] + fees[1]
  } catch (cause) {
    const message = `Could not get the L1 data fee for chain ${name}: ${toError(cause).message}`
    throw new L1DataFeeError(message, { chainId }, { cause })
  }
}

/** What cannot be written yet, such as a tip above the cap, has no fee yet. */
function trySerialize(fields: TransactionFields): string | undefined {
  try {
    return serializeFields(fields, placeholder)
  } catch {
    return undefined
  }
}
