import { normalizeSuiAddress } from '@mysten/sui/utils'
import type { SuiBalanceChange, SuiTransactionRecord } from '../node/transaction-record.ts'
import { SUI_COIN_TYPE } from '../node/type-tags.ts'

export type StakeDetails = { validatorAddress: string; stakedAmount: string }

/** What a transaction moved of one coin at one address. */
export type Movement = {
  type: 'IN' | 'OUT' | 'DELEGATE' | 'UNDELEGATE'
  address: string
  coinType: string
  /** Without the gas; below zero when it left the address. */
  amount: bigint
  stake?: StakeDetails
}

export function listMovements(record: SuiTransactionRecord): Movement[] {
  return sumUp(record.balanceChanges).map(({ address, coinType, amount: change }) => {
    const isCoin = coinType === SUI_COIN_TYPE
    const amount = isCoin && hasPaidGas(record, address) ? change + record.fee : change
    const stake = isCoin && isSame(address, record.sender) ? readStake(record) : undefined
    return { type: amount > 0n ? 'IN' : 'OUT', address, coinType, amount, ...stake }
  })
}

export const hasPaidGas = ({ gasOwner }: SuiTransactionRecord, address: string): boolean =>
  isSame(gasOwner, address)

export const isSame = (one: string, other: string): boolean =>
  normalizeSuiAddress(one) === normalizeSuiAddress(other)

function sumUp(changes: SuiBalanceChange[]): SuiBalanceChange[] {
  const sums = new Map<string, SuiBalanceChange>()
  for (const change of changes) {
    const key = `${change.address} ${change.coinType}`
    const { amount = 0n } = sums.get(key) ?? {}
    sums.set(key, { ...change, amount: amount + change.amount })
  }
  return [...sums.values()]
}

type StakeEvent = { validator_address?: string; amount?: string; principal_amount?: string }

const stakeKinds = [
  { type: 'DELEGATE', call: 'request_add_stake', event: 'StakingRequestEvent' },
  { type: 'UNDELEGATE', call: 'request_withdraw_stake', event: 'UnstakingRequestEvent' },
] as const

/** Only what the user stakes: a contract that stakes for itself causes the same events. */
function readStake(record: SuiTransactionRecord): Pick<Movement, 'type' | 'stake'> | undefined {
  const kind = stakeKinds.find(({ call }) =>
    record.moveCalls.some(name => name.startsWith(`0x3::sui_system::${call}`)),
  )
  if (!kind) return undefined
  const events = record.events
    .filter(({ type }) => type === `0x3::validator::${kind.event}`)
    .map(({ parsedJson }) => parsedJson as StakeEvent)
  const validatorAddress = events[0]?.validator_address
  if (!validatorAddress) return { type: kind.type }
  const staked = events.reduce(
    (sum, { amount, principal_amount }) => sum + BigInt(amount ?? principal_amount ?? 0),
    0n,
  )
  return { type: kind.type, stake: { validatorAddress, stakedAmount: String(staked) } }
}
