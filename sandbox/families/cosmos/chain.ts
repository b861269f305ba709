import { hashOf } from '../../services/hash.ts'
import {
  bondedPool,
  type ChainEvent,
  type Coin,
  Failure,
  feePool,
  gasOf,
  type Message,
  nameOf,
  pay,
  runMessage,
  type State,
} from './messages.ts'
import type { Network } from './networks.ts'
import type { ReadTransaction } from './read-transaction.ts'

export type Entry = {
  hash: string
  height: number
  time: Date
  messages: Message[]
  memo: string
  fee: Coin[]
  gasLimit: bigint
  sequence: number
  /** Missing where nobody has signed it. */
  key?: { '@type': string; key: string } | undefined
  /** Of the fee, then of each message. */
  feeEvents: ChainEvent[]
  events: ChainEvent[][]
  failure?: Failure | undefined
}
type Block = { height: number; time: Date; hash: string }

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000
/** In blocks. */
export const EPOCH = 360

/** Why a node does not take a transaction, with the chain's number for it. */
export class Refusal extends Error {
  readonly code: number
  constructor(code: number, message: string) {
    super(message)
    this.code = code
  }
}

/** One network: coins, stakes, and a block for what has come since the last one. `bank` has all coins. */
export function createCosmosChain(network: Network, bank: string, opening: Coin[]) {
  let current: State = {
    accounts: new Map([[bank, { number: 1, sequence: 0 }]]),
    coins: new Map(opening.map(({ denom, amount }) => [`${bank} ${denom}`, BigInt(amount)])),
    stakes: [],
    unbondings: [],
    moves: [],
    queue: [],
  }
  let confirmed = structuredClone(current)
  const blocks: Block[] = []
  const entries: Entry[] = []
  let waiting: Entry[] = []

  /** What happens by itself. */
  function endBlock(height: number): void {
    const now = Date.now()
    const isOver = ({ completion }: { completion: number }) => completion <= now
    const { denom } = network
    for (const { delegator, amount } of current.unbondings.filter(isOver)) {
      pay(current, bondedPool, delegator, { denom, amount: String(amount) })
    }
    current.unbondings = current.unbondings.filter(one => !isOver(one))
    current.moves = current.moves.filter(one => !isOver(one))
    if (height % EPOCH !== 0) return
    const queue = current.queue
    current.queue = []
    for (const message of queue) {
      const inner = message.msg as { delegator_address: string; amount: Coin }
      if (nameOf(message) === 'MsgDelegate') {
        pay(current, bondedPool, inner.delegator_address, inner.amount)
      }
      const plain = { '@type': `/cosmos.staking.v1beta1.${nameOf(message)}`, ...inner }
      current = attempt([plain], height).state
    }
  }

  function close(): void {
    const height = blocks.length + 1
    endBlock(height)
    const hash = Buffer.from(hashOf(`${network.id} ${height}`), 'hex').toString('base64')
    blocks.push({ height, hash, time: new Date() })
    entries.push(...waiting)
    waiting = []
    confirmed = structuredClone(current)
  }

  /** On a copy, since what fails changes nothing. */
  function attempt(messages: Message[], height = blocks.length + 1) {
    const state = structuredClone(current)
    try {
      const events = messages.map(message => runMessage(state, network, message, height))
      return { state, events }
    } catch (thrown) {
      if (!(thrown instanceof Failure)) throw thrown
      return { state: structuredClone(current), events: [], failure: thrown }
    }
  }

  const countGas = (messages: Message[]) =>
    messages.reduce((sum, message) => sum + (gasOf[nameOf(message)] ?? 50_000n), 20_000n)

  type Order = Omit<Entry, 'height' | 'time' | 'feeEvents' | 'events' | 'failure'>

  function execute(sender: string, order: Order): void {
    const feeEvents = order.fee.flatMap(coin => pay(current, sender, feePool, coin))
    const isOut = countGas(order.messages) > order.gasLimit
    const { state, events, failure } = isOut
      ? { state: current, events: [], failure: new Failure('out of gas in location', 11) }
      : attempt(order.messages)
    current = state
    const account = current.accounts.get(sender)
    if (account) account.sequence++
    const height = blocks.length + 1
    waiting.push({ ...order, height, time: new Date(), feeEvents, events, failure })
  }

  function findSender({ messages, sender, hasKey }: ReadTransaction): string {
    const [message = { '@type': '' }] = messages
    const fields = (message.msg ?? message) as Record<string, string>
    const named = fields.from_address ?? fields.delegator_address ?? ''
    if (hasKey && named !== sender) {
      throw new Refusal(8, 'pubKey does not match signer address: invalid pubkey')
    }
    return named
  }

  function checkSequence(transaction: ReadTransaction) {
    const sender = findSender(transaction)
    const account = current.accounts.get(sender)
    if (!account) throw new Refusal(9, `account ${sender} does not exist: unknown address`)
    const { sequence } = transaction
    if (account.sequence !== sequence) {
      const text = `account sequence mismatch, expected ${account.sequence}, got ${sequence}`
      throw new Refusal(32, `${text}: incorrect account sequence`)
    }
    return { sender, account }
  }

  return {
    network,
    close,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > BLOCK_TIME) close()
    },
    state: () => confirmed,
    getBlock: () => blocks.at(-1),
    findEntry: (hash: string) => entries.find(entry => entry.hash === hash),
    listEntries: () => entries.toReversed(),

    /** For those whose device is not here. */
    run(sender: string, message: Message): void {
      const sequence = current.accounts.get(sender)?.sequence ?? 0
      const hash = hashOf(`${network.id} ${entries.length + waiting.length}`).toUpperCase()
      execute(sender, {
        hash,
        messages: [message],
        memo: '',
        fee: [],
        gasLimit: 10n ** 9n,
        sequence,
      })
      const { failure } = waiting.at(-1) ?? {}
      if (failure) throw failure
    },
    /** For what has been staked long ago. */
    change: (edit: (state: State) => void) => edit(current),

    submit(transaction: ReadTransaction): void {
      const { hash, fee, gasLimit } = transaction
      if (waiting.some(entry => entry.hash === hash)) {
        throw new Refusal(19, 'tx already in mempool')
      }
      const { sender, account } = checkSequence(transaction)
      if (!transaction.hasKey || !transaction.isSigned(account.number)) {
        throw new Refusal(4, 'signature verification failed: unauthorized')
      }
      const paid = Number(fee.find(({ denom }) => denom === network.denom)?.amount ?? 0)
      const least = Number(gasLimit) * Number(network.minimumGasPrice)
      if (paid < least) {
        throw new Refusal(
          13,
          `insufficient fees; got: ${paid} required: ${least}: insufficient fee`,
        )
      }
      const held = current.coins.get(`${sender} ${network.denom}`) ?? 0n
      if (held < BigInt(paid)) throw new Refusal(5, 'insufficient funds')
      execute(sender, transaction)
    },

    simulate(transaction: ReadTransaction): bigint {
      checkSequence(transaction)
      const { failure } = attempt(transaction.messages)
      if (failure) throw new Refusal(failure.code, failure.message)
      return countGas(transaction.messages)
    },
  }
}

export type CosmosChain = ReturnType<typeof createCosmosChain>
