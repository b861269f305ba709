import { isSameAddress } from '../address.ts'
import { APT } from '../node/ask-node.ts'
import { isApt } from '../token-assets.ts'
import type { ChainEvent, TransactionRecord } from './transaction-record.ts'

type Traces = Pick<TransactionRecord, 'events' | 'changes'>

/** What the transaction added to the address and took from it, by coin or asset. The fee is not in it. */
export function readBalanceChanges(record: Traces, address: string): Map<string, bigint> {
  const changes = new Map<string, bigint>()
  for (const event of dropOlderForms(dropConversions(record.events))) {
    const sign = signs.get(event.type)
    if (!sign) continue
    const { owner, id } = findHolding(record, event)
    if (!owner || !id || !isSameAddress(owner, address)) continue
    const key = isApt(id) ? APT : id
    const amount = BigInt(String(event.data.amount))
    changes.set(key, (changes.get(key) ?? 0n) + sign * amount)
  }
  return changes
}

const storeDeletions = ['0x1::coin::CoinStoreDeletion', '0x1::coin::CoinEventHandleDeletion']

/** Coins of the first generation become assets: what comes into the new store lay in the old one. */
const dropConversions = (events: ChainEvent[]): ChainEvent[] =>
  events.filter(
    ({ type }, index) =>
      type !== '0x1::fungible_asset::Deposit' ||
      !storeDeletions.includes(events[index - 1]?.type ?? ''),
  )

/** What a transaction tells in both the older and the newer form counts once. */
function dropOlderForms(events: ChainEvent[]): ChainEvent[] {
  const types = new Set(events.map(({ type }) => type))
  return events.filter(({ type }) => {
    const newer = type.replace('0x1::coin::', '0x1::coin::Coin').replace(/Event$/, '')
    return !type.endsWith('Event') || !types.has(newer)
  })
}

/** Each of the chain's three generations of coins has events of its own. */
const signs = new Map([
  ['0x1::coin::DepositEvent', 1n],
  ['0x1::coin::WithdrawEvent', -1n],
  ['0x1::coin::CoinDeposit', 1n],
  ['0x1::coin::CoinWithdraw', -1n],
  ['0x1::fungible_asset::Deposit', 1n],
  ['0x1::fungible_asset::Withdraw', -1n],
])

type Holding = { owner?: string | undefined; id?: string | undefined }

function findHolding(record: Traces, { type, guid, data }: ChainEvent): Holding {
  if (type.startsWith('0x1::fungible_asset::')) return findStore(record, String(data.store))
  if (data.coin_type) return { owner: String(data.account), id: String(data.coin_type) }
  return { owner: guid.account_address, id: findCoinOfEvents(record, guid) }
}

/** Assets lie in stores. The transaction has changed this one, so all that it is stands in the changes. */
function findStore({ changes }: Traces, store: string): Holding {
  const read = <Fields>(type: string) =>
    changes.find(
      ({ address, data }) => data?.type === type && address && isSameAddress(address, store),
    )?.data?.data as Fields | undefined
  return {
    owner: read<{ owner: string }>('0x1::object::ObjectCore')?.owner,
    id: read<{ metadata: { inner: string } }>('0x1::fungible_asset::FungibleStore')?.metadata.inner,
  }
}

type EventHandle = { guid: { id: { creation_num: string } } }

/** The oldest events only have a number, which the account's store of that coin knows. */
function findCoinOfEvents({ changes }: Traces, guid: ChainEvent['guid']): string | undefined {
  for (const { address, data } of changes) {
    const coin = /^0x1::coin::CoinStore<(.*)>$/.exec(data?.type ?? '')?.[1]
    if (!coin || !data || !address || !isSameAddress(address, guid.account_address)) continue
    const handles = [data.data.deposit_events, data.data.withdraw_events] as EventHandle[]
    if (handles.some(handle => handle.guid.id.creation_num === guid.creation_number)) return coin
  }
  return undefined
}

export type StakingMove = {
  type: 'STAKE' | 'UNSTAKE' | 'WITHDRAW'
  pool: string
  amount: bigint
  /** What the pool got from the account's coins; less than 0 for what it gave back. */
  received: bigint
}

/** A pool pays out what is free whenever its delegator turns to it, so that comes last. */
const stakingEvents = [
  { name: 'AddStake', type: 'STAKE', amount: 'amount_added', sign: 1n },
  { name: 'ReactivateStake', type: 'STAKE', amount: 'amount_reactivated', sign: 0n },
  { name: 'UnlockStake', type: 'UNSTAKE', amount: 'amount_unlocked', sign: 0n },
  { name: 'WithdrawStake', type: 'WITHDRAW', amount: 'amount_withdrawn', sign: -1n },
] as const

export function listStakingMoves({ events }: Traces, address: string): StakingMove[] {
  const written = dropOlderForms(events)
  return stakingEvents.flatMap(({ name, type, amount, sign }) =>
    written
      .filter(event => event.type.replace(/Event$/, '') === `0x1::delegation_pool::${name}`)
      .filter(({ data }) => isSameAddress(String(data.delegator_address), address))
      .map(({ data }) => {
        const moved = BigInt(String(data[amount]))
        return { type, pool: String(data.pool_address), amount: moved, received: sign * moved }
      }),
  )
}
