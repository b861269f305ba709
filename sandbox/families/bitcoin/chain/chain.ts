import { Transaction, type TxOutput } from 'bitcoinjs-lib'
import { hashOf } from '../../../services/hash.ts'
import type { ChainRules } from './chain-rules.ts'
import { signFaucetPayment } from './faucet.ts'
import { type ChainBlock, createLedger, type LedgerEntry, toId } from './ledger.ts'
import { checkTransaction } from './transaction-checks.ts'

type Payment = { address: string; amount: bigint }

type Mining = {
  time?: Date
  /** Leaves out the others. */
  isTaken?: (entry: LedgerEntry) => boolean
  /** New coins. */
  reward?: Payment
}

export type Chain = ReturnType<typeof createChain>

/** One chain with the transactions that wait for its next block. */
export function createChain(rules: ChainRules) {
  const ledger = createLedger()
  const blocks: ChainBlock[] = []
  /** In the order of their arrival, so that none comes before one that it spends from. */
  const waiting = new Set<LedgerEntry>()
  let serialNumber = 0

  const { firstHeight = 0 } = rules
  const addBlock = (time: Date): ChainBlock => {
    const hash = hashOf(`${blocks.at(-1)?.hash} ${serialNumber++}`)
    const block = { height: firstHeight + blocks.length, hash, time, entries: [] }
    blocks.push(block)
    return block
  }
  const genesis = addBlock(new Date(0))

  const toOutput = ({ address, amount }: Payment): TxOutput => ({
    script: rules.codec.toOutputScript(address),
    value: amount,
  })

  const confirm = (entry: LedgerEntry, block: ChainBlock) => {
    entry.block = block
    block.entries.push(entry)
    waiting.delete(entry)
  }

  const mint = (coin: TxOutput, block: ChainBlock): string => {
    const entry = ledger.insert(makeCoinbase(coin, serialNumber++, rules), block.time)
    confirm(entry, block)
    return entry.id
  }

  /** With everything that spends from it. */
  const forget = (entry: LedgerEntry): void => {
    ledger.listSpenders(entry).forEach(forget)
    ledger.remove(entry)
    waiting.delete(entry)
  }

  const broadcast = (hex: string, receivedAt = new Date()): string => {
    const { transaction, replaced } = checkTransaction(
      hex,
      ledger,
      rules,
      firstHeight + blocks.length,
    )
    replaced.forEach(forget)
    const entry = ledger.insert(transaction, receivedAt)
    waiting.add(entry)
    return entry.id
  }

  return {
    ...ledger,
    rules,
    getBlock: (height: number) => blocks[height - firstHeight],
    getLatestBlock: () => blocks.at(-1) ?? genesis,
    listWaiting: () => [...waiting],

    /** Takes a signed transaction when nodes would, and gives its id. */
    broadcast,

    /** Sends money from outside, in one transaction, and gives its id. */
    pay(payments: Payment[], receivedAt?: Date): string {
      // Coins of the first block, which no reorganisation reaches.
      const source = (coin: TxOutput) => mint(coin, genesis)
      return broadcast(signFaucetPayment(payments.map(toOutput), source, rules), receivedAt)
    },

    /** Puts waiting transactions into a new block. */
    mine({ time = new Date(), isTaken = () => true, reward }: Mining = {}): ChainBlock {
      const block = addBlock(time)
      if (reward) mint(toOutput(reward), block)
      for (const entry of waiting) {
        const parents = entry.transaction.ins.map(({ hash }) => ledger.findEntry(toId(hash)))
        if (parents.every(parent => parent?.block) && isTaken(entry)) confirm(entry, block)
      }
      return block
    },

    /**
     * Takes the last blocks off the chain, as when a longer branch wins; `mine` then makes that
     * branch. Their transactions wait again, but for new coins, which are gone.
     */
    dropBlocks(count: number): void {
      const dropped = blocks.splice(Math.max(1, blocks.length - count))
      const orphans = dropped.flatMap(({ entries }) => entries)
      const later = [...waiting]
      waiting.clear()
      for (const entry of [...orphans, ...later]) {
        delete entry.block
        waiting.add(entry)
      }
      orphans.filter(({ transaction }) => transaction.isCoinbase()).forEach(forget)
    },

    /** Lets a waiting transaction vanish, as nodes do with old ones. */
    evict(id: string): void {
      const entry = ledger.findEntry(id)
      if (entry && waiting.has(entry)) forget(entry)
    },
  }
}

/** The number makes its id another one than that of every other coinbase. */
function makeCoinbase(
  { script, value }: TxOutput,
  number: number,
  { format }: ChainRules,
): Transaction {
  const coinbase = format?.create() ?? new Transaction()
  const mark = Buffer.alloc(4)
  mark.writeUInt32LE(number)
  // Some chains leave the scripts out of the name.
  const sequence = format ? number : 0xffffffff
  coinbase.addInput(new Uint8Array(32), 0xffffffff, sequence, Buffer.of(4, ...mark))
  coinbase.addOutput(script, value)
  return coinbase
}
