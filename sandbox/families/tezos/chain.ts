import { localForger } from '@taquito/local-forging'
import { b58Encode, encodeOpHash, getPkhfromPk, PrefixV2, verifySignature } from '@taquito/utils'
import { hashOf } from '../../services/hash.ts'
import {
  type Content,
  type Effect,
  Failure,
  openAccount,
  runContent,
  spend,
  toContents,
} from './run.ts'
import type { Baker, State, Token } from './state.ts'

export type Row = {
  type: string
  id: number
  level: number
  timestamp: string
  hash: string
  status: string
  sender: string
  [detail: string]: unknown
}
export type Transfer = {
  id: number
  level: number
  timestamp: string
  token: Token
  from: string
  to: string
  amount: bigint
  transactionId: number
}
type Block = { level: number; hash: string; timestamp: string }
type Result = {
  status: string
  consumed_milligas?: string
  allocated_destination_contract?: true
  paid_storage_size_diff?: string
  originated_contracts?: unknown[]
  errors?: { kind: string; id: string }[]
}

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000
export const LIFETIME = 600
const BURN = 250

/** Why a node does not take an operation. */
export class Refusal extends Error {}

const toBlockHash = (level: number) => b58Encode(hashOf(`tezos block ${level}`), PrefixV2.BlockHash)

/** Accounts, stakes and tokens, with a block for what has come since the last one. */
export function createTezosChain(opening: State, bakers: readonly Baker[]) {
  let current = opening
  let confirmed = structuredClone(opening)
  const blocks: Block[] = []
  const rows: Row[] = []
  const transfers: Transfer[] = []
  let waiting: { hash: string; source: string; rows: Row[]; transfers: Transfer[] }[] = []

  function close(): void {
    const level = blocks.length + 1
    blocks.push({ level, hash: toBlockHash(level), timestamp: new Date().toISOString() })
    rows.push(...waiting.flatMap(one => one.rows))
    transfers.push(...waiting.flatMap(one => one.transfers))
    waiting = []
    confirmed = structuredClone(current)
  }

  /** On a copy: when one part fails, none of them happens. */
  function run(start: State, contents: Content[]) {
    const state = structuredClone(start)
    const effects: Effect[] = []
    const results: Result[] = []
    for (const content of contents) {
      try {
        const effect = runContent(state, bakers, content)
        const { gas, bytes, isNew, row, inner } = effect
        const stored = bytes + 257 * (inner.length + (isNew ? 1 : 0))
        const made = [row, ...inner].flatMap(({ originatedContract = [] }) => originatedContract)
        if (gas > Number(content.gas_limit)) throw new Failure('proto.gas_exhausted.operation')
        if (stored > Number(content.storage_limit)) {
          throw new Failure('proto.storage_exhausted.operation')
        }
        effects.push(effect)
        results.push({
          status: 'applied',
          consumed_milligas: String(gas * 1000),
          ...(isNew && made.length === 0 && { allocated_destination_contract: true }),
          ...(made.length > 0 && { originated_contracts: made }),
          ...(bytes > 0 && { paid_storage_size_diff: String(bytes) }),
        })
      } catch (thrown) {
        if (!(thrown instanceof Failure)) throw thrown
        const before = results.map((): Result => ({ status: 'backtracked' }))
        const errors = [{ kind: 'temporary', id: thrown.message }]
        const after = contents.slice(results.length + 1).map((): Result => ({ status: 'skipped' }))
        return {
          state: start,
          effects: [],
          results: [...before, { status: 'failed', errors }, ...after],
        }
      }
    }
    return { state, effects, results }
  }

  function execute(hash: string, contents: Content[]): void {
    const [{ source = '' } = {}] = contents
    const paid = structuredClone(current)
    for (const { fee } of contents) spend(paid, source, BigInt(fee))
    const account = paid.accounts.get(source)
    if (account) account.counter += contents.length
    paid.counter += contents.length
    const { state, effects, results } = run(paid, contents)
    const time = { level: blocks.length + 1, timestamp: new Date().toISOString() }
    const moved: Transfer[] = []
    const own = contents.flatMap((content, index): Row[] => {
      const id = state.nextId++
      const { row = {}, isNew = false, bytes = 0, inner = [] } = effects[index] ?? {}
      for (const one of effects[index]?.transfers ?? []) {
        moved.push({ ...one, ...time, id: state.nextId++, transactionId: id })
      }
      const common = {
        type: 'action' in row ? 'staking' : content.kind,
        ...time,
        hash,
        counter: Number(content.counter),
        sender: source,
        status: results[index]?.status ?? 'failed',
      }
      return [
        {
          ...common,
          id,
          bakerFee: Number(content.fee),
          storageFee: bytes * BURN,
          allocationFee: isNew ? 257 * BURN : 0,
          ...row,
        },
        ...inner.map(one => ({ ...common, id: state.nextId++, ...one })),
      ]
    })
    current = state
    waiting.push({ hash, source, rows: own, transfers: moved })
  }

  function check(branch: string, contents: Content[], size: number): void {
    const [{ source = '' } = {}] = contents
    const account = current.accounts.get(source)
    const begun = blocks.find(({ hash }) => hash === branch)
    const fee = contents.reduce((sum, content) => sum + Number(content.fee), 0)
    const gas = contents.reduce((sum, { gas_limit }) => sum + Number(gas_limit), 0)
    const next = (account?.counter ?? 0) + 1
    const [problem] = [
      !account && 'implicit.empty_implicit_contract',
      (!begun || begun.level + LIFETIME < blocks.length) && 'operation.outdated',
      waiting.some(one => one.source === source) && 'node.prevalidation.operation_conflict',
      Number(contents[0]?.counter) < next && 'contract.counter_in_the_past',
      contents.some(({ counter }, index) => Number(counter) !== next + index) &&
        'contract.counter_in_the_future',
      fee < 100 + size + gas / 10 && 'node.mempool.fees_too_low',
      (account?.free ?? 0n) < BigInt(fee) && 'contract.balance_too_low',
    ].filter(Boolean)
    if (problem) throw new Refusal(`proto.023-PtSeouLo.${problem}`)
  }

  function checkSignature(bytes: string, signature: string, contents: Content[]): void {
    const [{ source = '', public_key } = {}] = contents
    const key = current.accounts.get(source)?.publicKey ?? public_key ?? ''
    const prefix = key.startsWith('edpk') ? PrefixV2.Ed25519Signature : PrefixV2.Secp256k1Signature
    const isOwner = key !== '' && getPkhfromPk(key) === source
    const isValid =
      isOwner && verifySignature(bytes, key, b58Encode(signature, prefix), Uint8Array.of(3))
    if (!isValid) throw new Refusal('proto.023-PtSeouLo.operation.invalid_signature')
  }

  return {
    close,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Date.parse(blocks.at(-1)?.timestamp ?? '') > BLOCK_TIME) close()
    },
    state: () => confirmed,
    getBlock: (level = blocks.length) => blocks[level - 1],
    listRows: () => rows.toReversed(),
    listTransfers: () => transfers.toReversed(),
    listWaiting: () => waiting.map(({ hash }) => ({ hash })),
    simulate: (contents: Content[]) => run(current, contents).results,

    /** Gives the hash. */
    async submit(signed: string): Promise<string> {
      const [bytes, signature] = [signed.slice(0, -128), signed.slice(-128)]
      const parsed = await localForger.parse(bytes)
      const contents = toContents(parsed.contents)
      checkSignature(bytes, signature, contents)
      check(parsed.branch, contents, signed.length / 2)
      const hash = encodeOpHash(signed)
      execute(hash, contents)
      return hash
    },

    /** For those whose device is not here. */
    pay(source: string, step: Partial<Content>): void {
      const counter = String((current.accounts.get(source)?.counter ?? 0) + 1)
      const limits = { fee: '0', gas_limit: '1000000', storage_limit: '60000' }
      const hash = encodeOpHash(hashOf(`${source} ${counter}`))
      execute(hash, [{ kind: 'transaction', source, counter, ...limits, ...step }])
      const { status } = waiting.at(-1)?.rows[0] ?? {}
      if (status !== 'applied') throw new Error('The sandbox cannot pay')
    },
    open(address: string): void {
      current.accounts.set(address, openAccount(current))
    },
  }
}

export type TezosChain = ReturnType<typeof createTezosChain>
