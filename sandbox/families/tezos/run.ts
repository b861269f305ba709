import { b58Encode, PrefixV2 } from '@taquito/utils'
import { hashOf } from '../../services/hash.ts'
import { type Account, type Baker, isReady, type State, type Token } from './state.ts'

export type Content = {
  kind: string
  source: string
  fee: string
  counter: string
  gas_limit: string
  storage_limit: string
  public_key?: string
  amount?: string
  /** Of a contract that is made. */
  balance?: string
  destination?: string
  delegate?: string
  parameters?: { entrypoint: string; value: unknown }
}
/** The chain's library names their fields alike. */
export const toContents = (contents: readonly object[]) => contents as Content[]

/** As the chain names it. */
export class Failure extends Error {}
const fail = (id: string): never => {
  throw new Failure(`proto.023-PtSeouLo.${id}`)
}

/** Rows as the indexer has them, beside what is common to all. */
export type Effect = {
  row: Record<string, unknown>
  transfers: { token: Token; from: string; to: string; amount: bigint }[]
  gas: number
  isNew: boolean
  bytes: number
  /** What the called contract did by itself. */
  inner: Record<string, unknown>[]
}
const nothing: Effect = { row: {}, transfers: [], gas: 0, isNew: false, bytes: 0, inner: [] }

const getAccount = (state: State, address: string): Account =>
  state.accounts.get(address) ?? fail(`implicit.empty_implicit_contract`)

export const openAccount = (state: State): Account => ({
  free: 0n,
  counter: state.counter,
  staked: 0n,
  requests: [],
})

export function spend(state: State, address: string, amount: bigint): void {
  const account = getAccount(state, address)
  if (account.free < amount) fail('contract.balance_too_low')
  account.free -= amount
}

/** An account without coins is none, and forgets its key. */
function settle(state: State, address: string): void {
  const account = state.accounts.get(address)
  if (!account || account.free > 0n) return
  if (account.baker) fail('implicit.empty_implicit_delegated_contract')
  state.accounts.delete(address)
}

/** What one part of an operation does. The caller undoes it when it fails. */
export function runContent(state: State, bakers: readonly Baker[], content: Content): Effect {
  const { kind, source, public_key: publicKey, delegate } = content
  const account = getAccount(state, source)
  if (kind === 'reveal' && publicKey) {
    account.publicKey = publicKey
    return { ...nothing, gas: 171 }
  }
  if (!account.publicKey) fail('contract.unrevealed_key')
  if (kind === 'delegation') return setBaker(account, bakers, delegate)
  if (kind === 'origination') return openContract(state, source, content.balance)
  const effect = content.parameters ? call(state, bakers, content) : transfer(state, content)
  settle(state, source)
  return effect
}

function setBaker(account: Account, bakers: readonly Baker[], delegate?: string): Effect {
  if (delegate && !bakers.some(({ address }) => address === delegate)) {
    fail('contract.manager.unregistered_delegate')
  }
  if (delegate && account.baker === delegate) fail('delegate.unchanged')
  unstake(account, account.staked)
  if (delegate) account.baker = delegate
  else delete account.baker
  const row = { amount: Number(account.free), ...(delegate && { newDelegate: delegate }) }
  return { ...nothing, row, gas: 168 }
}

const BURN = 250n

function transfer(state: State, { source, destination = '', amount = '0' }: Content): Effect {
  const units = BigInt(amount)
  spend(state, source, units)
  const isNew = !state.accounts.has(destination)
  const target = state.accounts.get(destination) ?? openAccount(state)
  if (isNew) spend(state, source, 257n * BURN)
  state.accounts.set(destination, target)
  target.free += units
  return { ...nothing, row: { target: destination, amount: Number(units) }, gas: 169, isNew }
}

const contractFor = (name: string) => b58Encode(hashOf(name).slice(0, 40), PrefixV2.ContractHash)

/** With coins of its own. Until 2019, people delegated by such contracts. */
function openContract(state: State, source: string, balance = '0'): Effect {
  spend(state, source, BigInt(balance) + 257n * BURN)
  const originatedContract = contractFor(`tezos contract ${state.nextId}`)
  const row = { originatedContract, contractBalance: Number(balance) }
  return { ...nothing, row, gas: 1400, isNew: true }
}

/** Whoever calls it gets a contract of his own. */
export const factory = contractFor('tezos factory')

function callFactory(state: State, { source, amount = '0' }: Content): Effect {
  const { row } = openContract(state, source, amount)
  const made = { ...row, type: 'origination', sender: factory, initiator: source }
  return {
    ...nothing,
    row: { target: factory, amount: Number(amount) },
    gas: 2900,
    inner: [{ ...made, allocationFee: Number(257n * BURN) }],
  }
}

function call(state: State, bakers: readonly Baker[], content: Content): Effect {
  const { source, destination, amount = '0', parameters } = content
  const { entrypoint = '', value } = parameters ?? {}
  const token = state.tokens.find(({ address }) => address === destination)
  if (token) return { ...transferToken(state, source, token, value), gas: 3500 }
  if (destination === factory) return callFactory(state, content)
  if (destination !== source) fail('contract.non_existing_contract')
  const account = getAccount(state, source)
  const actions: Record<string, () => bigint> = {
    stake: () => stake(account, bakers, BigInt(amount)),
    unstake: () => unstake(account, BigInt(amount)),
    finalize_unstake: () => finalize(account),
  }
  const { baker } = account
  const moved = actions[entrypoint]?.() ?? fail('script_rejected')
  const action = entrypoint.replace('_unstake', '')
  return { ...nothing, row: { action, amount: Number(moved), baker }, gas: 3630 }
}

function finalize(account: Account): bigint {
  const ready = account.requests.filter(isReady)
  const sum = ready.reduce((total, { amount }) => total + amount, 0n)
  account.free += sum
  account.requests = account.requests.filter(request => !ready.includes(request))
  return sum
}

function stake(account: Account, bakers: readonly Baker[], amount: bigint): bigint {
  const baker = bakers.find(({ address }) => address === account.baker)
  if (!baker) return fail('operations.stake_modification_with_no_delegate_set')
  if (baker.limit === 0) fail('operations.staking_to_delegate_that_refuses_external_staking')
  finalize(account)
  if (account.requests.some(request => request.baker !== baker.address)) {
    fail('operations.cannot_stake_with_unfinalizable_unstake_requests_to_another_delegate')
  }
  // What is on its way back goes first, the latest at the front.
  let rest = amount
  for (const request of account.requests.toReversed()) {
    const left = request.amount - rest
    request.amount = left > 0n ? left : 0n
    rest = left < 0n ? -left : 0n
  }
  account.requests = account.requests.filter(request => request.amount > 0n)
  if (account.free < rest) fail('contract.balance_too_low')
  account.free -= rest
  account.staked += amount
  return amount
}

let requests = 0

/** Takes what there is, and says nothing. */
function unstake(account: Account, asked: bigint): bigint {
  finalize(account)
  const amount = asked < account.staked ? asked : account.staked
  if (amount === 0n) return 0n
  account.staked -= amount
  account.requests.push({ id: ++requests, baker: account.baker ?? '', amount, time: Date.now() })
  return amount
}

type Pair = { args: [Node, Node] }
type Node = { string?: string; int?: string } & Partial<Pair>
const partsOf = (node: unknown): [Node, Node] => {
  const { args } = node as Pair
  return args.length === 2 ? args : fail('script_rejected')
}

function transferToken(state: State, source: string, token: Token, value: unknown): Effect {
  const isList = Array.isArray(value)
  if (isList !== (token.standard === 'fa2')) fail('michelson_v1.bad_contract_parameter')
  const [from, rest] = partsOf(isList ? value[0] : value)
  const [to, last] = partsOf(Array.isArray(rest) ? rest[0] : rest)
  const [tokenId, units] = isList ? partsOf(last) : [{ int: token.tokenId }, last]
  const amount = BigInt(units.int ?? 0)
  const recipient = to.string ?? ''
  const held = token.holdings.get(source) ?? 0n
  if (from.string !== source || tokenId.int !== token.tokenId || held < amount) {
    fail('michelson_v1.script_rejected')
  }
  const isNew = !token.holdings.has(recipient)
  token.holdings.set(source, held - amount)
  token.holdings.set(recipient, (token.holdings.get(recipient) ?? 0n) + amount)
  const bytes = isNew ? 67 : 0
  spend(state, source, BigInt(bytes) * BURN)
  return {
    ...nothing,
    row: { target: token.address, amount: 0 },
    transfers: [{ token, from: source, to: recipient, amount }],
    bytes,
  }
}
