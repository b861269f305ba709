import { createAsyncCache } from '#core/async/async-cache.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { isHttpError, isOutage } from './network-errors.ts'

/** Both as users know them: "Polygon (chain 137)". */
export const WrongChainNode = defineError<{ expected: string; found: string }>('WrongChainNode')

/** For what names its chain along with an answer. Not all do: `found` is missing then. */
export function requireChain(expected: string, found: string | undefined): void {
  if (found === undefined || found === expected) return
  throw new WrongChainNode(`a node of ${found} in place of ${expected}`, { expected, found })
}

type ChainQuestion = {
  address: string
  expected: string
  /** What the node calls its chain, and nothing when it does not tell. */
  askNode(): Promise<string | undefined>
}

/**
 * Refuses a node of another chain, whose coins would be shown and signed for as this one's. Each
 * address is asked once; one that could not answer, or was wrong, is asked again.
 */
export const checkChain = createAsyncCache(
  async ({ expected, askNode }: ChainQuestion): Promise<void> => {
    const found = await askNode().catch(error => {
      // Some services pass on only what a wallet cannot do without.
      if (isErrorNamed(error, 'NodeRefusal') || (isHttpError(error) && !isOutage(error)))
        return undefined
      throw error
    })
    requireChain(expected, found)
  },
  ({ expected, address }) => `${expected} ${address}`,
  { ttl: Number.POSITIVE_INFINITY, max: Number.POSITIVE_INFINITY },
)
