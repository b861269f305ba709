import type { ReadTransaction } from './read-transaction.ts'
import {
  getReward,
  getVotingPower,
  openAccount,
  type Resource,
  type State,
  TRX,
  type TronAccount,
  UNSTAKING_TIME,
} from './state.ts'

/** Why a node does not take a transaction. */
export class Refusal extends Error {
  readonly code: string

  constructor(code: string, message: string) {
    super(message)
    this.code = code
  }
}

const refuse = (message: string): never => {
  throw new Refusal('CONTRACT_VALIDATE_ERROR', `Contract validate error : ${message}`)
}

/** What the chain tells about a transaction beside the transaction itself. */
export type Effects = {
  /** Coins that a contract has sent. */
  paid?: { from: string; to: string; amount: number }

  isNewAccount?: boolean
  energy?: number
  /** The contract's work was in vain. */
  failure?: string
  withdraw_amount?: number
  withdraw_expire_amount?: number
}

type Order = Pick<ReadTransaction, 'type' | 'value' | 'call'>

/** What the transaction does, beside its fee. */
export function runContract(state: State, { type, value, call }: Order): Effects {
  const account = state.accounts.get(value.owner_address)
  if (!account) return refuse(`account [${value.owner_address}] does not exist`)
  if (call) return moveToken(state, String(value.contract_address), value.owner_address, call)
  const run = contracts[type]
  return run ? run(account, value as object as Value, state) : refuse(`No contract ${type}`)
}

type Value = {
  owner_address: string
  contract_address: string
  call_value: number
  to_address: string
  amount: number
  asset_name: string
  frozen_balance: number
  unfreeze_balance: number
  resource: Resource
  receiver_address: string
  balance: number
  votes: { vote_address: string; vote_count: number }[]
  /** Gets coins from a contract that takes all back in the end. */
  deceived?: string
}

const contracts: Record<string, (account: TronAccount, value: Value, state: State) => Effects> = {
  TransferContract(account, { to_address: to, amount }, state) {
    if (amount <= 0) refuse('Amount must be greater than 0.')
    if (account.balance < amount) refuse('balance is not sufficient.')
    const { isNewAccount, recipient } = findRecipient(state, to)
    account.balance -= amount
    recipient.balance += amount
    return { isNewAccount }
  },

  TransferAssetContract(account, { to_address: to, amount, asset_name }, state) {
    const id = Buffer.from(asset_name, 'hex').toString()
    const held = account.assets.get(id) ?? 0
    if (amount <= 0 || held < amount) refuse('assetBalance is not sufficient.')
    const { isNewAccount, recipient } = findRecipient(state, to)
    account.assets.set(id, held - amount)
    recipient.assets.set(id, (recipient.assets.get(id) ?? 0) + amount)
    return { isNewAccount }
  },

  FreezeBalanceV2Contract(account, { frozen_balance: amount, resource }) {
    if (amount < TRX) refuse('frozenBalance must be greater than or equal to 1 TRX')
    if (account.balance < amount) refuse('frozenBalance must be less than accountBalance')
    account.balance -= amount
    account.staked[resource] += amount
    return {}
  },

  UnfreezeBalanceV2Contract(account, { unfreeze_balance: amount, resource }) {
    if (amount <= 0 || account.staked[resource] < amount) {
      refuse(`Invalid unfreeze_balance, [${amount}] is invalid`)
    }
    account.staked[resource] -= amount
    account.unstaking.push({ resource, amount, freeAt: Date.now() + UNSTAKING_TIME })
    // Votes that nothing stands behind any more are lost.
    const count = account.votes.reduce((sum, vote) => sum + vote.count, 0)
    const share = Math.min(1, getVotingPower(account) / (count || 1))
    account.votes = account.votes
      .map(vote => ({ ...vote, count: Math.floor(vote.count * share) }))
      .filter(vote => vote.count > 0)
    return {}
  },

  DelegateResourceContract(account, { receiver_address: to, balance: amount, resource }) {
    if (account.staked[resource] < amount) refuse('delegateBalance must be less than available')
    account.staked[resource] -= amount
    account.lent.push({ to, resource, amount })
    return {}
  },

  UnDelegateResourceContract(account, { receiver_address: to, balance: amount, resource }) {
    const lent = account.lent.find(one => one.to === to && one.resource === resource)
    if (!lent || amount <= 0 || lent.amount < amount) return refuse('insufficient delegatedFrozen')
    lent.amount -= amount
    account.staked[resource] += amount
    return {}
  },

  WithdrawExpireUnfreezeContract(account) {
    const free = account.unstaking.filter(({ freeAt }) => freeAt <= Date.now())
    const amount = free.reduce((sum, one) => sum + one.amount, 0)
    if (amount === 0) refuse('no unFreeze balance to withdraw ')
    account.unstaking = account.unstaking.filter(one => !free.includes(one))
    account.balance += amount
    return { withdraw_expire_amount: amount }
  },

  /** The only contract without tokens gives back half of what it gets. */
  TriggerSmartContract(account, value) {
    const { contract_address: from, owner_address: to, call_value, deceived } = value
    if (deceived) {
      return { failure: 'REVERT', paid: { from, to: deceived, amount: call_value } }
    }
    if (account.balance < call_value) refuse('balance is not sufficient.')
    const amount = Math.floor(call_value / 2)
    account.balance += amount - call_value
    return { energy: 20_000, paid: { from, to, amount } }
  },

  VoteWitnessContract(account, { votes }) {
    const count = votes.reduce((sum, vote) => sum + vote.vote_count, 0)
    if (votes.length === 0) refuse('VoteNumber must more than 0')
    if (count > getVotingPower(account)) {
      refuse(`The total number of votes[${count}] is greater than the tronPower`)
    }
    account.votes = votes.map(vote => ({ address: vote.vote_address, count: vote.vote_count }))
    account.votingSince = Date.now()
    return {}
  },

  WithdrawBalanceContract(account) {
    const amount = getReward(account)
    if (amount === 0) refuse('witnessAccount does not have any reward')
    if (Date.now() - (account.claimedAt ?? 0) < 24 * 3_600_000) {
      refuse('The last withdraw time is less than 24 hours')
    }
    account.balance += amount
    account.claimedAt = Date.now()
    account.votingSince = Date.now()
    return { withdraw_amount: amount }
  },
}

function findRecipient({ accounts }: State, address: string) {
  const known = accounts.get(address)
  const recipient = known ?? openAccount()
  accounts.set(address, recipient)
  return { recipient, isNewAccount: !known }
}

/** Who had none of the token before costs more. */
export function moveToken(
  { tokens }: State,
  contract: string,
  from: string,
  { to, amount }: { to: string; amount: bigint },
): Effects {
  const balances = tokens.get(contract)
  if (!balances) return refuse('No contract or not a valid smart contract')
  const held = balances.get(from) ?? 0n
  if (held < amount) return { energy: 5_000, failure: 'REVERT' }
  const before = balances.get(to) ?? 0n
  balances.set(from, held - amount)
  balances.set(to, (balances.get(to) ?? 0n) + amount)
  return { energy: before > 0n ? 64_285 : 130_285 }
}
