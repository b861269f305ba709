import { createAsyncCache } from '#core/async/async-cache.ts'
import { defineError } from '#core/errors/typed-error.ts'

/** Both as users know them: "Polygon (chain 137)". */
export const WrongChainNode = defineError<{ expected: string; found: string }>('WrongChainNode')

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
    const found = await askNode()
    if (found === undefined || found === expected) return
    throw new WrongChainNode(`a node of ${found} in place of ${expected}`, { expected, found })
  },
  ({ expected, address }) => `${expected} ${address}`,
  { ttl: Number.POSITIVE_INFINITY, max: Number.POSITIVE_INFINITY },
)
