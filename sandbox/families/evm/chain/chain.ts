import type { Block } from '@ethereumjs/block'
import type { TypedTransaction } from '@ethereumjs/tx'
import { bytesToHex, hexToBytes } from '@ethereumjs/util'
import type { Hex } from './hex.ts'
import type { Call, Machine, Outcome } from './machine.ts'
import { costOf, priceOf, RefusedRequest, refuseAsNodesDo } from './refusals.ts'

export type ChainEntry = {
  hash: Hex
  transaction: TypedTransaction
  sender: Hex
  block: ChainBlock
  index: number
  outcome: Outcome
  /** Paid for each unit of gas. */
  price: bigint
  /** A rollup's charge for publishing it. */
  dataFee: bigint
}

export type ChainBlock = {
  height: number
  hash: Hex
  parentHash: Hex
  /** Milliseconds. */
  time: number
  baseFee: bigint
  /** After its transactions. */
  root: Uint8Array
  header: Block
  entries: ChainEntry[]
}

export type WaitingTransaction = { hash: Hex; transaction: TypedTransaction; sender: Hex }

export type ChainOptions = {
  /** Wei for each unit of gas. */
  baseFee: bigint
  /** Wei for each byte that a rollup publishes. */
  dataFeePerByte?: bigint
}

export type Chain = ReturnType<typeof createChain>

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000

/** Blocks over a machine. What is accepted waits until its turn comes, by sender and number. */
export function createChain(machine: Machine, options: ChainOptions) {
  const blocks: ChainBlock[] = []
  const entries = new Map<Hex, ChainEntry>()
  let waiting: WaitingTransaction[] = []
  let { baseFee } = options

  const getBlock = (height = blocks.length - 1): ChainBlock => {
    const found = blocks[height]
    if (!found) throw new RefusedRequest(`header not found: ${height}`)
    return found
  }

  const dataFeeOf = (transaction: TypedTransaction): bigint =>
    (options.dataFeePerByte ?? 0n) * BigInt(transaction.serialize().length)

  /** Looks at an older state, and comes back. */
  const lookBack = async <Result>(height: number, look: () => Promise<Result>): Promise<Result> => {
    const present = await machine.getRoot()
    await machine.setRoot(getBlock(height).root)
    try {
      return await look()
    } finally {
      await machine.setRoot(present)
    }
  }

  /** The first one whose turn has come and that pays enough. */
  const findNext = async (): Promise<WaitingTransaction | undefined> => {
    for (const candidate of waiting) {
      const { nonce } = await machine.getAccount(candidate.sender)
      const { transaction } = candidate
      if (transaction.nonce === nonce && priceOf(transaction).cap >= baseFee) return candidate
    }
  }

  const run = async (next: WaitingTransaction, block: ChainBlock): Promise<void> => {
    waiting = waiting.filter(one => one !== next)
    const { transaction, sender, hash } = next
    const { cap, tip } = priceOf(transaction)
    const outcome = await machine.run(transaction, block.header).catch(() => undefined)
    // Its money went elsewhere while it waited.
    if (!outcome) return
    const dataFee = dataFeeOf(transaction)
    if (dataFee) await machine.addBalance(sender, -dataFee)
    const price = cap - baseFee < tip ? cap : baseFee + tip
    const index = block.entries.length
    const entry = { hash, transaction, sender, block, index, outcome, price, dataFee }
    entries.set(hash, entry)
    block.entries.push(entry)
  }

  const close = async (now: number): Promise<void> => {
    const parent = blocks.at(-1)
    const height = blocks.length
    const time = Math.max(now, parent?.time ?? 0)
    const timestamp = Math.floor(time / 1000)
    const header = machine.createBlock({ number: height, timestamp, baseFeePerGas: baseFee })
    const block: ChainBlock = {
      height,
      hash: nextBlockHash(),
      parentHash: parent?.hash ?? bytesToHex(new Uint8Array(32)),
      time,
      baseFee,
      root: new Uint8Array(),
      header,
      entries: [],
    }
    for (let next = await findNext(); next; next = await findNext()) await run(next, block)
    block.root = await machine.getRoot()
    blocks.push(block)
  }

  const mine = (now = Date.now()) => machine.alone(() => close(now))

  return {
    getBlock,
    getHeight: () => blocks.length - 1,
    listBlocks: () => blocks,
    findEntry: (hash: string) => entries.get(hash.toLowerCase() as Hex),
    listWaiting: () => waiting,
    findWaiting: (hash: string) => waiting.find(one => one.hash === hash.toLowerCase()),
    mine,

    /** Before each answer, so that payments are confirmed without anybody's help. */
    async keepTime(): Promise<void> {
      if (Date.now() - getBlock().time > BLOCK_TIME) await mine()
    },

    getAccount: (address: Hex, height = blocks.length - 1) =>
      machine.alone(() => lookBack(height, () => machine.getAccount(address))),
    getCode: (address: Hex, height = blocks.length - 1) =>
      machine.alone(() => lookBack(height, () => machine.getCode(address))),

    /** What a transaction would do; it leaves no trace. */
    call: (call: Call, height = blocks.length - 1): Promise<Outcome> =>
      machine.alone(() => lookBack(height, () => machine.pretend(call, getBlock(height).header))),

    /** The number of the next transaction, after those that wait already. */
    async getNextNonce(address: Hex): Promise<bigint> {
      const { nonce } = await machine.alone(() => machine.getAccount(address))
      const numbers = new Set(waiting.filter(isFrom(address)).map(one => one.transaction.nonce))
      let next = nonce
      while (numbers.has(next)) next++
      return next
    },

    send: (signed: Hex): Promise<Hex> =>
      machine.alone(async () => {
        const transaction = parse(machine, signed)
        const hash = bytesToHex(transaction.hash())
        const sender = transaction.getSenderAddress().toString()
        if (entries.has(hash) || waiting.some(one => one.hash === hash))
          throw new RefusedRequest('already known')
        const own = waiting.filter(isFrom(sender))
        const replaced = own.find(one => one.transaction.nonce === transaction.nonce)
        const others = own.filter(one => one !== replaced)
        const { nonce, balance } = await machine.getAccount(sender)
        refuseAsNodesDo({
          transaction,
          nonce,
          balance,
          committed: others.reduce((sum, one) => sum + costOf(one.transaction), 0n),
          replaced: replaced?.transaction,
          baseFee,
          dataFee: dataFeeOf(transaction),
        })
        waiting = [...waiting.filter(one => one !== replaced), { hash, transaction, sender }]
        return hash
      }),

    /** A waiting transaction that every node forgets. */
    drop(hash: string): void {
      waiting = waiting.filter(one => one.hash !== hash)
    },

    /**
     * The newest blocks give way to as many others and one more. Their transactions wait again,
     * except those that are `lost`.
     */
    reorganise: (depth: number, lost: string[] = []): Promise<void> =>
      machine.alone(async () => {
        const undone = blocks.splice(-depth)
        await machine.setRoot(getBlock().root)
        const back = undone.flatMap(block => block.entries)
        for (const { hash } of back) entries.delete(hash)
        waiting = [...back.filter(({ hash }) => !lost.includes(hash)), ...waiting]
        for (let count = 0; count <= depth; count++) await close(Date.now())
      }),

    getBaseFee: () => baseFee,
    /** What is offered less waits for better times. */
    setBaseFee(price: bigint): void {
      baseFee = price
    },
  }
}

const isFrom = (address: Hex) => (one: WaitingTransaction) => one.sender === address.toLowerCase()

function parse(machine: Machine, signed: Hex): TypedTransaction {
  try {
    const transaction = machine.parse(hexToBytes(signed))
    if (!transaction.verifySignature()) throw new Error('invalid signature')
    return transaction
  } catch (error) {
    throw new RefusedRequest(`invalid sender: ${(error as Error).message}`)
  }
}

/** Also a block that takes the place of another one has a name of its own. */
function nextBlockHash(): Hex {
  return bytesToHex(crypto.getRandomValues(new Uint8Array(32)))
}
