import type { Operation } from '#core/model/operation.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'

/** New coins come from no output. */
const COINBASE_INPUT = '0'.repeat(64)

export const isCoinbaseInput = (key: string): boolean => key.startsWith(COINBASE_INPUT)

/** Without those that lost an output to another one, in a later block or in a block at all. */
export function filterOperations(operations: Operation[]): Operation[] {
  const heights = new Map<string, number>()
  for (const operation of operations)
    for (const input of listInputs(operation))
      heights.set(input, Math.max(heightOf(operation), heights.get(input) ?? -1))

  return operations.filter(operation =>
    listInputs(operation).every(input => (heights.get(input) ?? -1) <= heightOf(operation)),
  )
}

function listInputs({ extra }: Operation): string[] {
  const { inputs = [] }: BitcoinOperationExtra = extra ?? {}
  return inputs.filter(input => !isCoinbaseInput(input))
}

function heightOf({ blockHeight }: Operation): number {
  return blockHeight ?? -1
}
