import { createHash } from 'node:crypto'
import { hashOf } from '../../services/hash.ts'
import type { ReadTransaction, readSigned } from './read-transaction.ts'
import { type Call, describeArguments, MoveAbort, runCall, shorten } from './run.ts'
import { APT, getHolding, now, type State } from './state.ts'

type Entry = { version: number; height: number; touched: Set<string>; record: TransactionRecord }
type TransactionRecord = { hash: string; [field: string]: unknown }
export type Block = { height: number; hash: string; time: Date; first: number; last: number }

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000
const CHAIN_ID = 1
const GAS_PRICE = 100n

/** The reason why a node does not take a transaction. */
export class Refusal extends Error {}

/** Accounts, coins, assets and pools, with a block for what has come since the last one. */
export function createAptosChain(opening: State) {
  let current = opening
  let confirmed = structuredClone(opening)
  const blocks: Block[] = []
  const entries: Entry[] = []
  let waiting: Entry[] = []

  function close(): void {
    const height = blocks.length + 1
    const first = blocks.at(-1)?.last ?? 0
    const last = Math.max(first, ...waiting.map(({ version }) => version))
    blocks.push({ height, hash: `0x${hashOf(`block ${height}`)}`, time: new Date(), first, last })
    entries.push(...waiting)
    waiting = []
    confirmed = structuredClone(current)
  }

  /** On a copy, since what fails changes nothing. */
  function run(sender: string, call: Call, maxGas = 2_000_000n) {
    const state = structuredClone(current)
    try {
      const effects = runCall(state, sender, call)
      if (effects.gas > maxGas) throw new MoveAbort('Out of gas')
      return { ...effects, state, status: 'Executed successfully' }
    } catch (thrown) {
      if (!(thrown instanceof MoveAbort)) throw thrown
      const { message: status } = thrown
      const gas = status === 'Out of gas' ? maxGas : 8n
      const nothing = { events: [], changes: [], touched: new Set([sender]) }
      return { ...nothing, gas, state: structuredClone(current), status }
    }
  }

  type Order = Pick<ReadTransaction, 'sender' | 'call'> & { hash: string; price: bigint }

  function execute({ sender, call, hash, price }: Order, maxGas?: bigint): void {
    const { state, gas, touched, status, events, changes } = run(sender, call, maxGas)
    const sequence = state.sequences.get(sender) ?? 0
    state.sequences.set(sender, sequence + 1)
    state.holdings.set(`${sender} ${APT}`, getHolding(state, sender, APT) - gas * price)
    current = state
    const version = entries.length + waiting.length + 1
    const record = {
      type: 'user_transaction',
      hash,
      version: String(version),
      timestamp: String(Date.now() * 1000),
      sender: shorten(sender),
      sequence_number: String(sequence),
      gas_used: String(gas),
      gas_unit_price: String(price),
      success: status === 'Executed successfully',
      vm_status: status,
      payload: {
        type: 'entry_function_payload',
        function: call.function,
        type_arguments: call.typeArguments,
        arguments: describeArguments(call),
      },
      signature: { type: 'ed25519_signature' },
      events,
      changes,
    }
    waiting.push({ version, height: blocks.length + 1, touched, record })
  }

  type Signed = ReturnType<typeof readSigned>

  function check({
    sender,
    sequence,
    chainId,
    expiresAt,
    maxGas,
    gasPrice,
    isOwner,
  }: Signed): void {
    const next = current.sequences.get(sender) ?? 0
    const [problem] = [
      !isOwner && 'INVALID_AUTH_KEY',
      chainId !== CHAIN_ID && 'BAD_CHAIN_ID',
      expiresAt <= now() && 'TRANSACTION_EXPIRED',
      sequence < next && 'SEQUENCE_NUMBER_TOO_OLD',
      sequence > next && 'SEQUENCE_NUMBER_TOO_NEW',
      gasPrice < GAS_PRICE && 'GAS_UNIT_PRICE_BELOW_MIN_BOUND',
      getHolding(current, sender, APT) < maxGas * gasPrice &&
        'INSUFFICIENT_BALANCE_FOR_TRANSACTION_FEE',
    ].filter(Boolean)
    if (problem) throw new Refusal(`Invalid transaction: Type: Validation Code: ${problem}`)
  }

  return {
    close,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > BLOCK_TIME) close()
    },
    state: () => confirmed,
    getBlock: (height = blocks.length) => blocks[height - 1],
    listEntries: (address: string) =>
      entries.filter(({ touched }) => touched.has(address)).reverse(),
    findEntry: (isWanted: (entry: Entry) => boolean) => entries.find(isWanted),
    isWaiting: (hash: string) => waiting.some(({ record }) => record.hash === hash),

    /** For those whose device is not here. */
    pay(sender: string, call: Call): void {
      execute({
        sender,
        call,
        hash: `0x${hashOf(`${entries.length + waiting.length}`)}`,
        price: 0n,
      })
    },

    submit(signed: Signed, bytes: Uint8Array): string {
      if (!signed.isSigned) throw new Refusal('Invalid transaction: INVALID_SIGNATURE')
      check(signed)
      const hash = hashTransaction(bytes)
      execute({ ...signed, hash, price: signed.gasPrice }, signed.maxGas)
      return hash
    },

    simulate(signed: Signed) {
      if (signed.isSigned)
        throw new Refusal('Simulated transactions must not have a valid signature')
      const most = getHolding(current, signed.sender, APT) / GAS_PRICE
      const result = run(signed.sender, signed.call, most)
      return {
        success: result.status === 'Executed successfully',
        vm_status: result.status,
        gas_used: String(result.gas),
        gas_unit_price: String(GAS_PRICE),
      }
    },
  }
}

export type AptosChain = ReturnType<typeof createAptosChain>

const sha3 = (...parts: (string | Uint8Array)[]) =>
  parts.reduce((hash, part) => hash.update(part), createHash('sha3-256')).digest()

const hashTransaction = (signed: Uint8Array): string =>
  `0x${sha3(sha3('APTOS::Transaction'), Uint8Array.of(0), signed).toString('hex')}`
