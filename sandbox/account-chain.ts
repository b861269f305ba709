import { hashOf } from './services/hash.ts'

export type ChainAccount = {
  balance: bigint
  /** The number of its next transaction. */
  sequence: number
}
export type BalanceChange = {
  address: string
  /** Absent when the transaction opened the account. */
  before?: bigint | undefined
  after: bigint
}
export type ChainEntry<Transaction> = {
  hash: string
  transaction: Transaction
  changes: BalanceChange[]
}
type Transfer<Transaction> = Omit<ChainEntry<Transaction>, 'changes'> & {
  sender: string
  fee: bigint
  recipient: string
  /** Nothing when the transaction fails and costs its fee only. */
  amount: bigint
}
export type ChainBlock<Transaction> = {
  height: number
  hash: string
  time: Date
  entries: ChainEntry<Transaction>[]
}

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000

/**
 * For families whose accounts hold one balance. What is accepted waits for the next block; whether to
 * accept it is the family's matter. All money comes from the accounts that are there at first.
 */
export function createAccountChain<Transaction>(opening: Record<string, bigint>) {
  const blocks: ChainBlock<Transaction>[] = []
  const current = new Map<string, ChainAccount>(
    Object.entries(opening).map(([address, balance]) => [address, { balance, sequence: 1 }]),
  )
  let confirmed = new Map<string, ChainAccount>()
  let waiting: ChainEntry<Transaction>[] = []

  const change = (address: string, amount: bigint): BalanceChange => {
    const { balance: before, sequence = 1 } = current.get(address) ?? {}
    const after = (before ?? 0n) + amount
    current.set(address, { balance: after, sequence })
    return { address, before, after }
  }

  const close = (): void => {
    const height = blocks.length + 1
    blocks.push({ height, hash: hashOf(`block ${height}`), time: new Date(), entries: waiting })
    waiting = []
    confirmed = structuredClone(current)
  }

  return {
    close,
    /** Of the block that collects transactions now. */
    openHeight: () => blocks.length + 1,
    /** The newest one without a height. */
    getBlock: (height = blocks.length): ChainBlock<Transaction> | undefined => blocks[height - 1],
    getAccount: (address: string) => confirmed.get(address),
    /** With what still waits for a block. */
    getCurrentAccount: (address: string) => current.get(address),
    listWaiting: () => waiting,

    hasTransaction: (hash: string) =>
      [...waiting, ...blocks.flatMap(({ entries }) => entries)].some(entry => entry.hash === hash),

    /** Newest first. */
    listEntries: (address: string, firstHeight = 1) =>
      blocks
        .slice(firstHeight - 1)
        .flatMap(block => block.entries.map(entry => ({ ...entry, block })))
        .filter(({ changes }) => changes.some(one => one.address === address))
        .reverse(),

    accept({ hash, transaction, sender, fee, recipient, amount }: Transfer<Transaction>): void {
      const changes = [change(sender, -amount - fee)]
      if (amount > 0n) changes.push(change(recipient, amount))
      const account = current.get(sender)
      if (account) account.sequence++
      waiting.push({ hash, transaction, changes })
    },

    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > BLOCK_TIME) close()
    },
  }
}
