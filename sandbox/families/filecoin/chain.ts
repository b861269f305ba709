import { newFromString } from '@glif/filecoin-address'
import { hashOf } from '../../services/hash.ts'
import { toText } from './forms.ts'
import { type Posted, type PostedMessage, readPosted, readTokenCall } from './read-message.ts'

export type TokenMove = { contract: string; from: string; to: string; amount: bigint }
export type Entry = {
  cid: string
  message: PostedMessage
  cost: bigint
  /** "Ok", or why nothing was moved: in words, or as the exit code of a contract. */
  status: string | number
  token?: TokenMove | undefined
}
export type Block = { height: number; hash: string; time: Date; entries: Entry[] }
type PostedCall = Pick<PostedMessage, 'to' | 'method' | 'params'>
type Holder = { coins: bigint; nonce: number; tokens: Map<string, bigint> }

/** The chain counts half minutes since its first block. */
const [GENESIS, BLOCK_TIME] = [1_598_306_400_000, 30_000]
/** Milliseconds after which a question finds a new block. */
const PATIENCE = 4000
const BASE_FEE = 70_000n

export function createFilecoinChain() {
  const current = new Map<string, Holder>()
  /** Accounts by their numbers, such as "f0100". */
  const names = new Map<string, string>()
  let confirmed: typeof current = new Map()
  const blocks: Block[] = []
  let waiting: Entry[] = []

  const open = (address: string): Holder => {
    const found = current.get(address) ?? { coins: 0n, nonce: 0, tokens: new Map() }
    current.set(address, found)
    return found
  }
  const close = (): void => {
    const now = Math.floor((Date.now() - GENESIS) / BLOCK_TIME)
    const height = Math.max(now, (blocks.at(-1)?.height ?? 0) + 1)
    blocks.push({ height, hash: hashOf(`fil ${height}`), time: new Date(), entries: waiting })
    waiting = []
    confirmed = structuredClone(current)
  }

  /** A contract has to write down each new holder of its token. */
  const countGas = ({ to, method, params }: PostedCall): number => {
    if (method === 0) return 2_100_000
    const call = readTokenCall(params)
    return call && !open(findHolder(call.to)).tokens.get(to) ? 27_000_000 : 21_000_000
  }
  const findHolder = (ethereumAddress: string) => {
    const text = toText(ethereumAddress)
    return names.get(text) ?? text
  }

  /** Who calls a token's contract must have what it shall move. */
  const canRun = ({ from, to, params }: Pick<PostedMessage, 'from' | 'to' | 'params'>): boolean =>
    (readTokenCall(params)?.amount ?? 0n) <= (open(from).tokens.get(to) ?? 0n)

  const run = (message: PostedMessage): Pick<Entry, 'status' | 'token'> => {
    const { from, to, value, params } = message
    if (message.gaslimit < countGas(message)) return { status: 'Out of gas' }
    if (!canRun(message)) return { status: 33 }
    const sender = open(from)
    const amount = BigInt(value)
    if (amount > sender.coins) return { status: 6 }
    sender.coins -= amount
    open(to).coins += amount
    const call = readTokenCall(params)
    // Called with nothing, a contract does nothing, and that is no failure.
    if (!call) return { status: 'Ok' }
    const held = sender.tokens.get(to) ?? 0n
    const recipient = findHolder(call.to)
    sender.tokens.set(to, held - call.amount)
    const { tokens } = open(recipient)
    tokens.set(to, (tokens.get(to) ?? 0n) + call.amount)
    return {
      status: 'Ok',
      token: { contract: to, from, to: recipient, amount: call.amount },
    }
  }

  return {
    close,
    countGas,
    canRun,
    /** The name of the message, or why nobody takes it. */
    submit(posted: Posted): { cid: string } | { refusal: string } {
      const { message } = posted
      const { signer, cid } = readPosted(posted)
      if (waiting.some(one => one.cid === cid)) return { cid }
      const { from, nonce, gaslimit, gasfeecap, gaspremium } = message
      const sender = open(from)
      const most = BigInt(gaslimit) * BigInt(gasfeecap)
      if (signer !== from) return { refusal: 'invalid signature' }
      if (newFromString(from).toString() !== from) return { refusal: 'invalid address' }
      if (nonce !== sender.nonce) return { refusal: `minimum expected nonce is ${sender.nonce}` }
      if (BigInt(gasfeecap) < BASE_FEE) return { refusal: 'gas fee cap is below the base fee' }
      if (sender.coins < most + BigInt(message.value)) return { refusal: 'not enough funds' }
      sender.nonce++
      const used = (BigInt(gaslimit) * 4n) / 5n
      const cost = used * BASE_FEE + BigInt(gaslimit) * BigInt(gaspremium)
      sender.coins -= cost
      waiting.push({ cid, message, cost, ...run(message) })
      return { cid }
    },
    getTip: () => blocks.at(-1),
    getHolder: (address: string) => confirmed.get(address),
    getNextNonce: (address: string) => current.get(address)?.nonce ?? 0,
    /** Newest first. */
    listEntries: (fromHeight: number) =>
      blocks
        .filter(({ height }) => height >= fromHeight)
        .flatMap(block => block.entries.map(entry => ({ ...entry, block })))
        .reverse(),
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > PATIENCE) close()
    },
    name: (number: string, address: string) => void names.set(number, address),
    give(address: string, coins: bigint, token?: string): void {
      const holder = open(address)
      if (token) holder.tokens.set(token, coins)
      else holder.coins += coins
    },
  }
}

export type FilecoinChain = ReturnType<typeof createFilecoinChain>
