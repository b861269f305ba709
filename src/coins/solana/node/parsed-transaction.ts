/** A transaction as nodes explain it ("jsonParsed"). */
export type ParsedTransaction = {
  slot: number
  /** Seconds. */
  blockTime: number | null
  meta: {
    err: unknown
    fee: number
    preBalances: number[]
    postBalances: number[]
    preTokenBalances?: TokenBalance[] | null
    postTokenBalances?: TokenBalance[] | null
    innerInstructions?: { instructions: ParsedInstruction[] }[] | null
  }
  transaction: {
    signatures: string[]
    message: { accountKeys: { pubkey: string }[]; instructions: ParsedInstruction[] }
  }
}

export type ParsedInstruction = {
  /** Absent where the node does not know the program. */
  program?: string
  parsed?: string | { type: string; info: Record<string, unknown> }
}

export type TokenBalance = {
  accountIndex: number
  mint: string
  owner?: string
  programId?: string
  uiTokenAmount: { amount: string }
}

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
  owner: string
  mint: string
  programId: string | undefined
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
    const { mint, programId, owner = before?.owner ?? pubkey } = known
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
    senders: changes.filter(({ change }) => change < 0n).map(({ owner }) => owner),
    recipients: changes.filter(({ change }) => change > 0n).map(({ owner }) => owner),
  }
}
