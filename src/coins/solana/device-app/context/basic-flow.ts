import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { SolanaBasicFlowRule } from '#clear-signing/core/solana-payloads.ts'
import { answerInTime } from '#core/async/retry.ts'
import type { MessageInstruction, SolanaMessage } from '../formats/read-message.ts'
import { isAboutFees, listPrograms } from './program-ids.ts'

/** Milliseconds. The user waits for it, and there is another way to show the transaction. */
const LONGEST_WAIT = 3000

/** The rule by which the device app can show the transaction by itself; nothing without any. */
export async function findBasicFlowRule(
  contextModule: ContextModule,
  message: SolanaMessage,
): Promise<string | undefined> {
  return matchBasicFlowRule(
    await fetchBasicFlowRules(contextModule, listPrograms(message)),
    message,
  )
}

async function fetchBasicFlowRules(
  contextModule: ContextModule,
  programIds: string[],
): Promise<SolanaBasicFlowRule[]> {
  const asked = contextModule.getContexts({ programIds }, ['SOLANA_BASIC_FLOW_RULE'])
  const contexts = (await answerInTime(asked, LONGEST_WAIT)) ?? []
  return contexts.flatMap(one => (one.type === 'SOLANA_BASIC_FLOW_RULE' ? one.payload : []))
}

/** One instruction is what the transaction is about, and all others may go with it. */
export function matchBasicFlowRule(
  rules: readonly SolanaBasicFlowRule[],
  { instructions, usesLookupTables }: SolanaMessage,
): string | undefined {
  if (usesLookupTables) return undefined
  const start = instructions.findIndex(one => !isAboutFees(one))
  const rest = start < 0 ? [] : instructions.slice(start)
  const rule = rules.find(({ required, allowed }) => {
    const main = rest.filter(one => isListed(required, one))
    return main.length === 1 && rest.every(one => isListed([...required, ...allowed], one))
  })
  return rule?.id
}

function isListed(
  entries: SolanaBasicFlowRule['required'],
  { programId, data }: MessageInstruction,
): boolean {
  return entries.some(
    entry =>
      entry.programId === programId &&
      entry.discriminators.some(start => start.every((byte, index) => data[index] === byte)),
  )
}
