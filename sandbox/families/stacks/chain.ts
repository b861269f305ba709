import {
  addressFromVersionHash,
  addressToString,
  deserializeTransaction,
  type StacksTransactionWire,
} from '@stacks/transactions'
import { hashOf } from '../../services/hash.ts'
import { CYCLE, getLocked, type Holder, openHolder, type Result, runTransaction } from './run.ts'

export type Entry = Result & { id: string; sender: string; transaction: StacksTransactionWire }
export type Block = { height: number; hash: string; time: Date; entries: Entry[] }

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000
const SINGLE_KEY = 22

/** Coins, tokens and stakes, all of which begin with the bank. */
export function createStacksChain() {
  const current = new Map<string, Holder>()
  let confirmed: typeof current = new Map()
  const blocks: Block[] = []
  let waiting: Entry[] = []
  const moment = { cycle: 140, burnHeight: 140 * CYCLE + 300, isPreparing: false }

  const close = (): void => {
    const height = blocks.length + 1
    blocks.push({
      height,
      hash: `0x${hashOf(`stacks ${height}`)}`,
      time: new Date(),
      entries: waiting,
    })
    waiting = []
    confirmed = structuredClone(current)
  }

  /** Gives the node's reason when it does not take the transaction at all. */
  const submit = (bytes: Uint8Array): { id: string; reason?: string } => {
    const transaction = deserializeTransaction(bytes)
    const id = `0x${transaction.txid()}`
    if (waiting.some(one => one.id === id)) return { id }
    const { spendingCondition } = transaction.auth
    const sender = addressToString(addressFromVersionHash(SINGLE_KEY, spendingCondition.signer))
    const own = openHolder(current, sender)
    const fee = BigInt(spendingCondition.fee)
    try {
      transaction.verifyOrigin()
    } catch {
      return { id, reason: 'SignatureValidation' }
    }
    if (Number(spendingCondition.nonce) !== own.nonce) return { id, reason: 'BadNonce' }
    if (fee < BigInt(bytes.length)) return { id, reason: 'FeeTooLow' }
    if (own.coins - getLocked(own, moment) < fee) return { id, reason: 'NotEnoughFunds' }
    own.nonce++
    own.coins -= fee
    const result = runTransaction(current, sender, transaction, moment)
    result.sent.set(sender, (result.sent.get(sender) ?? 0n) + fee)
    waiting.push({ ...result, id, sender, transaction })
    return { id }
  }

  return {
    moment,
    submit,
    close,
    /** The newest one without a height. */
    getBlock: (height = blocks.length) => blocks[height - 1],
    getHolder: (address: string) => confirmed.get(address),
    getNextNonce: (address: string) => current.get(address)?.nonce ?? 0,
    listWaiting: () => waiting,
    getStatus: (id: string): string | undefined =>
      waiting.some(one => one.id === id)
        ? 'pending'
        : blocks.flatMap(({ entries }) => entries).find(one => one.id === id)?.status,
    /** Newest first. */
    listEntries: () =>
      blocks.flatMap(block => block.entries.map(entry => ({ ...entry, block }))).reverse(),

    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > BLOCK_TIME) close()
    },
    /** Two weeks later. */
    passCycle(): void {
      moment.cycle++
      moment.burnHeight += CYCLE
      close()
    },
    give(address: string, token: string, amount: bigint): void {
      openHolder(current, address).tokens.set(token, amount)
    },
    /** What the accounts of the bank have from the beginning. */
    open(address: string, coins: bigint): void {
      openHolder(current, address).coins += coins
    },
  }
}

export type StacksChain = ReturnType<typeof createStacksChain>
