import type { Operation } from '#core/model/operation.ts'
import { NO_TRANSACTION } from '../node/explorer-protocol.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'

/** New coins come from no output. */
export const isCoinbaseInput = (key: string): boolean => key.startsWith(NO_TRANSACTION)

/** Without those that lost an output to another one, in a later block or in a block at all. */
export function filterOperations(
  operations: Operation[],
  /** Of two that wait, or stand in one block, the later one stays. Otherwise both do. */
  { preferNewerDate = false } = {},
): Operation[] {
  const compare = (one: Operation, other: Operation) =>
    heightOf(one) - heightOf(other) ||
    (preferNewerDate ? one.date.getTime() - other.date.getTime() : 0)

  const spenders = new Map<string, Operation>()
  for (const operation of operations)
    for (const input of listInputs(operation)) {
      const known = spenders.get(input)
      if (!known || compare(operation, known) > 0) spenders.set(input, operation)
    }
  return operations.filter(operation =>
    listInputs(operation).every(input => {
      const spender = spenders.get(input)
      return !spender || compare(spender, operation) <= 0
    }),
  )
}

function listInputs({ extra }: Operation): string[] {
  const { inputs = [] }: BitcoinOperationExtra = extra ?? {}
  return inputs.filter(input => !isCoinbaseInput(input))
}

function heightOf({ blockHeight }: Operation): number {
  return blockHeight ?? -1
}
