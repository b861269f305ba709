import { ed25519 } from '@noble/curves/ed25519.js'
import { sha384 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { type ReadBody, readBody, readSigned } from './read-transaction.ts'
import { REWARDS, runTransaction } from './run.ts'
import { type Entry, type Holder, type Log, State, type TokenRules } from './state.ts'

/** Milliseconds after which the mirror node tells what the network has done. */
const MIRROR_DELAY = 4000

export const RATE = { cent_equivalent: 13, hbar_equivalent: 2 }
/** In tinybars. */
export const GAS_PRICE = 75n
export const TOKEN_GAS = 52_000n

/** Prechecks of nodes, in the network's numbers. */
const codes = {
  taken: 0,
  wrongNode: 3,
  expired: 4,
  tooEarly: 5,
  signature: 7,
  memo: 8,
  fee: 9,
  balance: 10,
  known: 11,
}

export const nodes = [
  { id: 0, account: '0.0.3', name: 'Hosted by Harbour Works | Oslo, Norway' },
  { id: 4, account: '0.0.7', name: 'Hosted by Northern University | Turku, Finland' },
  { id: 11, account: '0.0.14', name: '' },
]

/** Accounts, tokens and contracts; all money comes from the bank. */
export function createHederaChain(tokens: ReadonlyMap<string, TokenRules>) {
  let state = new State()
  let confirmed = state
  let shown: Entry[] = []
  let waiting: Entry[] = []
  let lastTime = 0n

  /** No two transactions have the same. */
  const chooseTime = (): string => {
    const now = BigInt(Date.now()) * 1_000_000n
    lastTime = now > lastTime ? now : lastTime + 1n
    const text = String(lastTime)
    return `${text.slice(0, -9)}.${text.slice(-9)}`
  }

  /** In ten-billionths of a dollar. */
  const priceOf = ({ stake, associate, coins, tokens: moved }: ReadBody): bigint => {
    if (stake) return 2_200_000n
    if (associate) return 500_000_000n
    const isNew = coins.some(({ account }) => !state.find(account))
    const isAccepting = moved.some(({ token, moves }) =>
      moves.some(({ account }) => !state.find(account)?.tokens.has(token)),
    )
    if (isNew || isAccepting) return 500_000_000n
    return moved.length > 0 ? 10_000_000n : 1_000_000n
  }
  const feeOf = (body: ReadBody): bigint =>
    body.call
      ? TOKEN_GAS * GAS_PRICE
      : (priceOf(body) * BigInt(RATE.hbar_equivalent)) / BigInt(RATE.cent_equivalent)

  const findFault = (signed: Uint8Array, body: ReadBody): number => {
    const now = BigInt(Date.now()) * 1_000_000n
    const payer = state.find(body.payer)
    const { keyPrefix, signature, body: bytes } = readSigned(signed)
    const isSigned =
      !!payer?.key &&
      payer.key === bytesToHex(keyPrefix) &&
      ed25519.verify(signature, bytes, hexToBytes(payer.key))
    if (!nodes.some(({ account }) => account === body.node)) return codes.wrongNode
    if (body.start > now) return codes.tooEarly
    if (body.start + body.lifetime < now) return codes.expired
    if (!isSigned) return codes.signature
    if (new TextEncoder().encode(body.memo).length > 100) return codes.memo
    if ([...shown, ...waiting].some(({ id }) => id === body.id)) return codes.known
    const fee = feeOf(body)
    if (body.highestFee < fee) return codes.fee
    return payer.coins < fee ? codes.balance : codes.taken
  }

  const record = (entry: Pick<Entry, 'id' | 'hash' | 'name'> & Partial<Entry>): void => {
    waiting.push({
      timestamp: chooseTime(),
      memo: '',
      fee: 0n,
      result: 'SUCCESS',
      entity: null,
      coins: [],
      tokens: [],
      rewards: [],
      logs: [],
      ...entry,
    })
  }

  const chain = {
    priceOf,
    getState: () => confirmed,
    /** Newest first. */
    listEntries: () => shown.toReversed(),

    /** What a node answers at once. */
    submit(signed: Uint8Array): number {
      const body = readBody(readSigned(signed).body)
      const fault = findFault(signed, body)
      if (fault !== codes.taken) return fault
      const timestamp = chooseTime()
      const fee = feeOf(body)
      const { state: next, outcome } = runTransaction(state, tokens, body, fee, timestamp)
      state = next
      const hash = Buffer.from(sha384(signed)).toString('base64')
      record({ ...outcome, timestamp, id: body.id, hash, memo: body.memo, fee })
      return codes.taken
    },

    findResult: (id: string): string | undefined =>
      [...shown, ...waiting].find(entry => entry.id === id)?.result,

    /** Somebody always does something. */
    close(): void {
      const timestamp = chooseTime()
      const id = `0.0.2-${timestamp.replace('.', '-')}`
      record({ id, timestamp, name: 'CONSENSUSSUBMITMESSAGE', hash: hashOf(id) })
      shown = [...shown, ...waiting]
      waiting = []
      confirmed = state.copy()
    },

    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      const newest = Number(shown.at(-1)?.timestamp ?? 0) * 1000
      if (Date.now() - newest > MIRROR_DELAY) chain.close()
    },

    open(id: string, changes: Partial<Holder> = {}): void {
      state.open(id, chooseTime(), changes)
    },
    change(id: string, changes: Partial<Holder>): void {
      Object.assign(state.find(id) ?? {}, changes)
      confirmed = state.copy()
    },

    /** From the bank. */
    pay(id: string, amount: bigint, token?: string): void {
      const timestamp = chooseTime()
      const holder = state.find(id)
      if (!holder) throw new Error(`Nobody has ${id}`)
      const moves = [
        { account: BANK, amount: -amount },
        { account: id, amount },
      ]
      if (token) {
        const { balance = 0n, since = timestamp } = holder.tokens.get(token) ?? {}
        holder.tokens.set(token, { balance: balance + amount, since })
      } else {
        holder.coins += amount
      }
      const start = `${BANK}-${timestamp.replace('.', '-')}`
      const moved = token ? { tokens: [{ token, moves }] } : { coins: moves }
      record({ id: start, timestamp, hash: hashOf(start), name: 'CRYPTOTRANSFER', ...moved })
    },

    /** A token that lives in a contract. */
    payContractToken({ contract, to, amount }: Omit<Log, 'from'>): void {
      const balances = state.contracts.get(contract) ?? new Map<string, bigint>()
      balances.set(to, (balances.get(to) ?? 0n) + amount)
      state.contracts.set(contract, balances)
      const timestamp = chooseTime()
      const id = `${BANK}-${timestamp.replace('.', '-')}`
      const from = `0x${'0'.repeat(36)}03e9`
      const logs = [{ contract, from, to, amount }]
      record({ id, timestamp, hash: hashOf(id), name: 'CONTRACTCALL', logs })
    },
  }
  for (const id of ['0.0.98', REWARDS, BANK]) chain.open(id, { coins: 10n ** 17n })
  return chain
}

export const BANK = '0.0.1001'

const hashOf = (text: string): string =>
  Buffer.from(sha384(new TextEncoder().encode(text))).toString('base64')

export type HederaChain = ReturnType<typeof createHederaChain>
