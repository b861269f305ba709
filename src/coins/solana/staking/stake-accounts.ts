import { createAsyncCache } from '#core/async/async-cache.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import {
  getAccount,
  getBalance,
  getEpoch,
  getProgramAccounts,
  getRent,
  type OwnedAccount,
  readParsed,
} from '../node/ask-node.ts'
import { STAKE_PROGRAM_ADDRESS } from '../node/program-ids.ts'
import {
  type Delegation,
  getStakeActivation,
  isStakeHistoryInfo,
  type StakeActivation,
  type StakeHistoryInfo,
} from './stake-activation.ts'

export type Lockup = {
  /** Seconds. */
  unixTimestamp: number
  epoch: number
  /** May move the coins all the same. */
  custodian: string
}

export type StakeAccount = {
  address: string
  lamports: bigint
  rentExemptReserve: bigint
  staker: string
  withdrawer: string
  lockup: Lockup
  delegation?: Delegation
  activation: StakeActivation
}

/** The place of the withdraw authority in the data. Who may withdraw the coins has them. */
const WITHDRAWER_OFFSET = 44
const STAKE_ACCOUNT_SIZE = 200
const STAKE_HISTORY = 'SysvarStakeHistory1111111111111111111111111'

/** A search through all stakes of the chain: a sync that asks twice at once gets one. */
export const listStakeAccounts = createAsyncCache(
  async (context: CoinApiContext, owner: string): Promise<StakeAccount[]> => {
    const place = { offset: WITHDRAWER_OFFSET, address: owner }
    const accounts = await getProgramAccounts(context, STAKE_PROGRAM_ADDRESS, place)
    if (accounts.length === 0) return []
    const [epoch, history] = await Promise.all([getEpoch(context), readStakeHistory(context)])
    return accounts.flatMap(account => readStakeAccount(account, epoch, history) ?? [])
  },
  ({ currencyId }, owner) => `${currencyId} ${owner}`,
  { ttl: 500 },
)

/** The free coins, and the stakes: the balance and the list of stakes are made of one answer. */
export const readCoins = shareReads((context, owner) =>
  readTogether(
    () => getBalance(context, owner),
    () => listStakeAccounts.force(context, owner),
  ),
)

export const getStakeAccountRent = (context: CoinApiContext): Promise<bigint> =>
  getRent(context, STAKE_ACCOUNT_SIZE)

async function readStakeHistory(context: CoinApiContext): Promise<StakeHistoryInfo[]> {
  const account = await getAccount(context, STAKE_HISTORY)
  const info = account && !Array.isArray(account.data) ? account.data.parsed.info : []
  return Array.isArray(info) ? info.filter(isStakeHistoryInfo) : []
}

/** As the node writes it: large numbers are texts. */
type StakeInfo = {
  meta: {
    rentExemptReserve: string
    authorized: { staker: string; withdrawer: string }
    lockup: Lockup
  }
  stake?: { delegation: Record<keyof Delegation, string> } | null
}

function readStakeAccount(
  { pubkey, account }: OwnedAccount,
  epoch: number,
  history: StakeHistoryInfo[],
): StakeAccount | undefined {
  const info =
    readParsed<StakeInfo>(account, 'delegated') ?? readParsed<StakeInfo>(account, 'initialized')
  if (!info) {
    if (readParsed(account, 'uninitialized')) return undefined
    // Its coins would be missing in the balance.
    throw new Error(`The Solana node does not tell what the stake ${pubkey} is`)
  }
  const { meta, stake } = info
  const delegation = stake ? readDelegation(stake.delegation) : undefined
  const lamports = exactNumber.parse(account.lamports)
  return {
    address: pubkey,
    lamports,
    rentExemptReserve: readReserve(lamports, meta, delegation),
    ...meta.authorized,
    lockup: meta.lockup,
    ...(delegation && { delegation }),
    activation: getStakeActivation(delegation, epoch, history),
  }
}

/** The account may still name the rent of earlier days, while less was kept back from the stake. */
function readReserve(
  lamports: bigint,
  { rentExemptReserve }: StakeInfo['meta'],
  delegation: Delegation | undefined,
): bigint {
  const named = exactNumber.parse(rentExemptReserve)
  const kept = delegation ? lamports - delegation.stake : named
  return kept >= 0n && kept < named ? kept : named
}

function readDelegation(raw: Record<keyof Delegation, string>): Delegation {
  return {
    voter: raw.voter,
    stake: exactNumber.parse(raw.stake),
    activationEpoch: exactNumber.parse(raw.activationEpoch),
    deactivationEpoch: exactNumber.parse(raw.deactivationEpoch),
  }
}
