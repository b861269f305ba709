import type { Operation } from '#core/model/operation.ts'

/** Milliseconds. */
const UNCONFIRMED_OPERATION_MAX_AGE = 2 * 60 * 60 * 1000
/** New coins come from no output. */
const COINBASE_INPUT = '0'.repeat(64)

type FilterOptions = {
  now?: number
  /** Among operations of one block, the later one counts. */
  preferNewerDate?: boolean
  maxAge?: number
}

/**
 * Of operations that spend the same output only one can last: the confirmed one. Operations that
 * have waited for too long are left out.
 */
export function filterOperations(
  operations: Operation[],
  { now = Date.now(), preferNewerDate = false, maxAge = UNCONFIRMED_OPERATION_MAX_AGE }: FilterOptions = {},
): Operation[] {
  const claimants = new Map<string, Operation>()
  const retained = new Set<Operation>()
  const isClaimedForGood = (input: string) => heightOf(claimants.get(input)) >= 0

  for (const operation of operations) {
    const inputs: string[] = operation.extra?.inputs ?? []
    const height = heightOf(operation)
    if (inputs.every(input => input.startsWith(COINBASE_INPUT))) retained.add(operation)
    else if (height < 0 && inputs.some(isClaimedForGood)) continue
    else for (const input of inputs) {
    }
  }
  return []
}

function heightOf(operation: Operation | undefined): number {
  return operation?.blockHeight ?? -1
}
