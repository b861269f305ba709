import { Transaction } from '@vechain/sdk-core'
import { hashOf } from '../../services/hash.ts'
import { readTransfer } from './token-call.ts'

export const VTHO = '0x0000000000000000000000000000456e65726779'
/** Of a unit of gas, in the smallest part of a VTHO. */
export const GAS_PRICE = 10n ** 13n
const CHAIN_TAG = 0x4a
/** Its last byte is the chain's tag. */
export const FIRST_BLOCK = '0x00000000851caf3cfdb6e899cf5958bfb1ac3413d346d43539627e6be7ec1b4a'
const GAS_OF_CALL = 13_000

export type Clause = { to: string | null; value: string | number; data: string }
export type Move = { from: string; to: string; amount: bigint; token?: string; index: number }
type Entry = {
  id: string
  origin: string
  clauses: Clause[]
  paid: bigint
  hasFailed: boolean
  moves: Move[]
}
export type Block = { height: number; id: string; time: Date; entries: Entry[] }

/** Milliseconds after which a question finds a new block. */
const PATIENCE = 4000

export function createVechainChain() {
  /** By holder and token; VET have none. */
  let balances = new Map<string, bigint>()
  let confirmed = balances
  const blocks: Block[] = []
  let waiting: Entry[] = []
  let leastPrice = GAS_PRICE

  const keyOf = (holder: string, token = '') => `${holder} ${token}`.toLowerCase()
  const add = (holder: string, amount: bigint, token?: string) =>
    balances.set(keyOf(holder, token), (balances.get(keyOf(holder, token)) ?? 0n) + amount)

  const close = (): void => {
    const height = blocks.length + 1
    const id = `0x${height.toString(16).padStart(8, '0')}${hashOf(`vet ${height}`).slice(0, 56)}`
    blocks.push({ height, id, time: new Date(), entries: waiting })
    waiting = []
    confirmed = new Map(balances)
  }

  /** All clauses happen, or none. */
  const run = (origin: string, clauses: Clause[]): Move[] | undefined => {
    const before = new Map(balances)
    const moves: Move[] = []
    for (const [index, { to, value, data }] of clauses.entries()) {
      const call = readTransfer(data)
      const parts = [
        ...(BigInt(value) > 0n ? [{ to: to ?? '', amount: BigInt(value) }] : []),
        ...(call ? [{ ...call, token: (to ?? '').toLowerCase() }] : []),
      ]
      for (const part of parts) {
        const token = 'token' in part ? part.token : undefined
        if ((balances.get(keyOf(origin, token)) ?? 0n) < part.amount) {
          balances = before
          return undefined
        }
        add(origin, -part.amount, token)
        add(part.to, part.amount, token)
        moves.push({ ...part, from: origin, index })
      }
    }
    return moves
  }

  const listEntries = () => [...blocks.flatMap(({ entries }) => entries), ...waiting]

  return {
    close,
    give: add,
    /** From somebody else. */
    pay(origin: string, clauses: Clause[]): void {
      const moves = run(origin, clauses)
      if (!moves) throw new Error(`${origin} cannot pay`)
      const id = `0x${hashOf(`vechain ${listEntries().length}`)}`
      waiting.push({ id, origin, clauses, paid: 0n, hasFailed: false, moves })
    },
    /** What a node would answer to a transaction, and whether it is refused. */
    submit(bytes: Uint8Array): { id: string } | { refusal: string } {
      const transaction = Transaction.decode(bytes, true)
      const { chainTag, blockRef, expiration, gas, clauses, gasPriceCoef = 0 } = transaction.body
      const id = transaction.id.toString()
      const origin = transaction.origin.toString().toLowerCase()
      const reference = Number.parseInt(blockRef.slice(2, 10), 16)
      if (waiting.some(one => one.id === id)) return { id }
      if (listEntries().some(one => one.id === id)) return { refusal: 'tx rejected: known tx' }
      if (chainTag !== CHAIN_TAG) return { refusal: 'bad tx: chain tag mismatch' }
      if (reference > blocks.length) return { refusal: 'tx rejected: block ref out of schedule' }
      if (reference + expiration < blocks.length) return { refusal: 'tx rejected: expired' }
      const needed = Number(Transaction.intrinsicGas(clauses).wei)
      const price = GAS_PRICE + (GAS_PRICE * BigInt(gasPriceCoef)) / 255n
      if (price < leastPrice) {
        return { refusal: 'tx rejected: gas price is less than block base fee' }
      }
      if (BigInt(gas) < needed) return { refusal: 'bad tx: intrinsic gas exceeds provided gas' }
      const most = BigInt(gas) * price
      if ((balances.get(keyOf(origin, VTHO)) ?? 0n) < most) {
        return { refusal: 'tx rejected: insufficient energy' }
      }
      const plain = clauses as Clause[]
      const used = needed + plain.filter(({ data }) => data !== '0x').length * GAS_OF_CALL
      const paid = BigInt(Math.min(Number(gas), used)) * price
      add(origin, -paid, VTHO)
      const moves = used > Number(gas) ? undefined : run(origin, plain)
      waiting.push({ id, origin, clauses: plain, paid, hasFailed: !moves, moves: moves ?? [] })
      return { id }
    },
    /** Changes nothing. */
    tryClause(caller: string, clause: Clause): { gasUsed: number; reverted: boolean } {
      const before = balances
      balances = new Map(balances)
      const moves = run(caller, [clause])
      balances = before
      return { gasUsed: clause.data === '0x' ? 0 : GAS_OF_CALL, reverted: !moves }
    },
    /** As when many pay at once. */
    setLeastPrice(price: bigint): void {
      leastPrice = price
    },
    getLeastPrice: () => leastPrice,
    getTip: () => blocks.at(-1) as Block,
    getBlock: (height: number): Block | undefined => blocks[height - 1],
    getBalance: (holder: string, token?: string) => confirmed.get(keyOf(holder, token)) ?? 0n,
    find: (id: string) => listEntries().find(one => one.id === id),
    findConfirmed: (id: string) =>
      blocks
        .flatMap(block => block.entries.map(entry => ({ entry, block })))
        .find(({ entry }) => entry.id === id),
    /** Oldest first. */
    listMoves: (fromHeight: number) =>
      blocks
        .filter(({ height }) => height >= fromHeight)
        .flatMap(block =>
          block.entries.flatMap(entry => entry.moves.map(move => ({ ...move, entry, block }))),
        ),
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(blocks.at(-1)?.time ?? 0) > PATIENCE) close()
    },
  }
}

export type VechainChain = ReturnType<typeof createVechainChain>
