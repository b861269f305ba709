import {
  AccountId,
  Blake2128Concat,
  Storage,
  Struct,
  Twox64Concat,
  u32,
  u128,
} from '@polkadot-api/substrate-bindings'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getPolkadotChain, hasStaking } from '../config.ts'
import { readStored } from './storage.ts'

const accountId = AccountId()
const accountKey = Storage('System')('Account', [accountId, Blake2128Concat])
const bondedKey = Storage('Staking')('Bonded', [accountId, Twox64Concat])
const ledgerKey = Storage('Staking')('Ledger', [accountId, Blake2128Concat])

const accountRecord = Struct({
  nonce: u32,
  consumers: u32,
  providers: u32,
  sufficients: u32,
  free: u128,
  reserved: u128,
  frozen: u128,
})

export type PolkadotFunds = {
  total: bigint
  /** As much of the free coins as must stay where they are. */
  frozen: bigint
  /** As much as can leave when the account may end with it. */
  movable: bigint
}

export type PolkadotHolding = PolkadotFunds & {
  isNew: boolean
  nonce: number
  /** Whether something on the chain depends on the account, so that it cannot end. */
  isNeeded: boolean
  /** The account that manages this one's stake, usually itself. */
  controller?: string
  /** Whether it manages a stake. */
  hasLedger: boolean
}

/** All that a sync must know of an account without a stake, in one request. */
export async function readHolding(
  context: CoinApiContext,
  address: string,
): Promise<PolkadotHolding> {
  const { currencyId } = context
  const stakingKeys = hasStaking(currencyId) ? [bondedKey.enc(address), ledgerKey.enc(address)] : []
  const [account, bonded, ledger] = await readStored(context, [
    accountKey.enc(address),
    ...stakingKeys,
  ])
  const found = account === undefined ? undefined : accountRecord.dec(account)
  const { nonce = 0, consumers = 0 } = found ?? {}
  return {
    isNew: !found,
    nonce,
    isNeeded: consumers > 0,
    ...readFunds(found),
    ...(bonded && { controller: AccountId(getPolkadotChain(currencyId).prefix).dec(bonded) }),
    hasLedger: ledger !== undefined,
  }
}

/** What is reserved counts towards what is frozen. */
export function readFunds({ free = 0n, reserved = 0n, frozen = 0n } = {}): PolkadotFunds {
  const kept = frozen > reserved ? frozen - reserved : 0n
  return { total: free + reserved, frozen: kept, movable: free > kept ? free - kept : 0n }
}
