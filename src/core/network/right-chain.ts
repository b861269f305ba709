import { defineError } from '#core/errors/typed-error.ts'

/** Both as users know them: "Polygon (chain 137)". */
export const WrongChainNode = defineError<{ expected: string; found: string }>('WrongChainNode')

export type ChainQuestion = {
  address: string
  expected: string
  /** What the node calls its chain, and nothing when it does not tell. */
  askNode(): Promise<string | undefined>
}

const answers = new Map<string, Promise<void>>()

/**
 * Refuses a node of another chain, whose coins would be shown and signed for as this one's. Each
 * address is asked once; one that could not answer, or was wrong, is asked again.
 */
export function checkChain(question: ChainQuestion): Promise<void> {
  const key = `${question.expected} ${question.address}`
  const known = answers.get(key)
  if (known) return known
  const answer = compare(question)
  answers.set(key, answer)
  answer.catch(() => answers.delete(key))
  return answer
}

async function compare({ expected, askNode }: ChainQuestion): Promise<void> {
  const found = await askNode()
  if (found === undefined || found === expected) return
  throw new WrongChainNode(`a node of ${found} in place of ${expected}`, { expected, found })
}
