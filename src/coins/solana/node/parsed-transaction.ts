import { z } from 'zod'

/** Some instructions have none. */
const info = z.record(z.string(), z.unknown()).catch({})

const instruction = z.object({
  /** Absent where the node does not know the program. */
  program: z.string().nullish(),
  parsed: z.union([z.string(), z.object({ type: z.string(), info })]).nullish(),
})

const tokenBalance = z.object({
  accountIndex: z.number(),
  mint: z.string(),
  owner: z.string().nullish(),
  programId: z.string().nullish(),
  uiTokenAmount: z.object({ amount: z.string() }),
})
type TokenBalance = z.infer<typeof tokenBalance>

/** A transaction as nodes explain it ("jsonParsed"). */
export const parsedTransaction = z.object({
  slot: z.number(),
  /** Seconds. */
  blockTime: z.number().nullable(),
  meta: z.object({
    err: z.unknown(),
    fee: z.number(),
    preBalances: z.array(z.number()),
    postBalances: z.array(z.number()),
    preTokenBalances: z.array(tokenBalance).nullish(),
    postTokenBalances: z.array(tokenBalance).nullish(),
    innerInstructions: z.array(z.object({ instructions: z.array(instruction) })).nullish(),
  }),
  transaction: z.object({
    signatures: z.array(z.string()),
    message: z.object({
      accountKeys: z.array(z.object({ pubkey: z.string() })),
      instructions: z.array(instruction),
    }),
  }),
})
export type ParsedTransaction = z.infer<typeof parsedTransaction>

export type Instruction = { name: string; info: Record<string, unknown> }

/** With those that programs ran within others. */
export function listInstructions({ transaction, meta }: ParsedTransaction): Instruction[] {
  const inner = (meta.innerInstructions ?? []).flatMap(({ instructions }) => instructions)
  return [...transaction.message.instructions, ...inner].flatMap(({ program, parsed }) =>
    typeof parsed === 'object' && parsed !== null
      ? [{ name: `${program} ${parsed.type}`, info: parsed.info }]
      : [],
  )
}

export function readMemo({ transaction }: ParsedTransaction): string | undefined {
  const memos = transaction.message.instructions.flatMap(({ program, parsed }) =>
    program === 'spl-memo' && typeof parsed === 'string' ? [parsed] : [],
  )
  return memos.join('\n') || undefined
}

export type TokenChange = {
  /** The token account. */
  account: string
  /** Old records do not name it. */
  owner: string | undefined
  mint: string
  programId: string | null | undefined
  /** Negative for what it gave. */
  change: bigint
}

export function listTokenChanges({ transaction, meta }: ParsedTransaction): TokenChange[] {
  const find = (balances: TokenBalance[] | null | undefined, index: number) =>
    balances?.find(({ accountIndex }) => accountIndex === index)
  return transaction.message.accountKeys.flatMap(({ pubkey }, index) => {
    const before = find(meta.preTokenBalances, index)
    const after = find(meta.postTokenBalances, index)
    const known = after ?? before
    if (!known) return []
    const change =
      BigInt(after?.uiTokenAmount.amount ?? 0) - BigInt(before?.uiTokenAmount.amount ?? 0)
    const { mint, programId } = known
    const owner = known.owner ?? before?.owner ?? undefined
    return [{ account: pubkey, owner, mint, programId, change }]
  })
}

/** Who gave and who got tokens, of one kind if a mint is given. */
export function tokenTransferParties(
  transaction: ParsedTransaction,
  mint?: string,
): { senders: string[]; recipients: string[] } {
  const changes = listTokenChanges(transaction).filter(one => !mint || one.mint === mint)
  return {
    senders: changes.filter(({ change }) => change < 0n).map(nameHolder),
    recipients: changes.filter(({ change }) => change > 0n).map(nameHolder),
  }
}

const nameHolder = ({ owner, account }: TokenChange): string => owner ?? account
