import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { InfrastructureError } from '../errors.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'
import { transactionId } from './explorer-protocol.ts'

/** Under which names explorers give the fields of an unspent output. The first present one counts. */
const fieldNames = {
  hash: ['txId', 'tx_id', 'output_hash', 'hash'],
  outputIndex: ['outputIndex', 'output_index', 'vout'],
  value: ['value'],
  blockHeight: ['height', 'block_height'],
}
const wrapperNames = ['utxo', 'output']

const utxoSchema = z.object({
  hash: transactionId,
  outputIndex: z.int(),
  value: z.union([z.string().regex(/^\d+$/), z.int().nonnegative()]),
  blockHeight: z.int().nullish(),
})

export function readExplorerUtxo(entry: unknown, address: string): BitcoinOutput {
  const record = unwrap(entry)
  const fields = Object.entries(fieldNames).map(([field, names]) => {
    const name = names.find(one => record[one] !== undefined)
    return [field, name && record[name]]
  })
  const { success, data } = utxoSchema.safeParse(Object.fromEntries(fields))
  if (!success)
    throw new InfrastructureError(`explorer returned an unusable UTXO: ${JSON.stringify(entry)}`)
  const { hash, outputIndex, value, blockHeight } = data
  return {
    hash,
    outputIndex,
    address,
    value: new BigNumber(value),
    blockHeight: blockHeight ?? undefined,
    rbf: false,
    isChange: false,
  }
}

function unwrap(entry: unknown): Record<string, unknown> {
  const record = Object(entry) as Record<string, unknown>
  const [name = '', ...others] = Object.keys(record)
  return wrapperNames.includes(name) && others.length === 0 ? Object(record[name]) : record
}
