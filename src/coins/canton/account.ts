import { getMainAccount } from '#core/accounts/account-parts.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { AccountInfo, GenericTransaction } from '#core/model/coin-api.ts'
import { type CantonConfig, isNativeInstrument } from './config.ts'
import type { BalanceRecord, OfferRecord, PartyRecord } from './node/gateway.ts'

/** A payment that its recipient has neither accepted nor refused. */
export type CantonOffer = Omit<OfferRecord, 'contract_id'> & { contractId: string }

export type CantonResources = {
  /** Before, the account can neither receive nor send. */
  isOnboarded: boolean
  /** Of how many coins each balance consists. */
  instrumentUtxoCounts: Record<string, number>
  pendingTransferProposals: CantonOffer[]
  publicKey?: string
  xpub?: string
}

export type CantonAccount = Account & { cantonResources?: CantonResources }
type CantonAccountRaw = AccountRaw & { cantonResources?: CantonResources }

export const getCantonResources = (account: AccountLike): CantonResources | undefined =>
  (account as CantonAccount).cantonResources

const getInstrumentKey = (id: string, admin: string | null | undefined) =>
  admin ? `${id}-${admin}` : id

/** The one that a transaction accepts, refuses or takes back. */
export const findOffer = (
  account: AccountLike,
  { withdrawId }: Pick<GenericTransaction, 'withdrawId'>,
): CantonOffer | undefined =>
  getCantonResources(account)?.pendingTransferProposals.find(
    ({ contractId }) => contractId === withdrawId,
  )

/** The ledger knows a token by its name and by who issues it. */
export const getTokenName = ({ tokenIdentifier, name }: TokenCurrency): string =>
  tokenIdentifier ?? name

/** From this many coins on, payments can fail. */
export const TOO_MANY_COINS = 25
/** From this many on, it is time to join them. */
export const MANY_COINS = 11

/** Of how many single coins an account's balance consists. */
export function countCoins(account: AccountLike, parentAccount?: Account | null): number {
  const main = getMainAccount(account, parentAccount)
  const key =
    account.type === 'TokenAccount'
      ? getInstrumentKey(getTokenName(account.token), account.token.contractAddress)
      : getCurrencyConfigForIdSafe<CantonConfig>(main.currency.id)?.nativeInstrumentId
  return getCantonResources(main)?.instrumentUtxoCounts[key ?? ''] ?? 0
}

/** By a payment to the account itself. An accepted offer goes there, too, but brings something. */
export const isJoiningCoins = (account: Account): boolean =>
  listAwaited(account).some(
    ({ type, recipients }) => type === 'FEES' && recipients.includes(account.freshAddress),
  )

export type CantonAccountInfo = AccountInfo & {
  party: PartyRecord | undefined
  balances: BalanceRecord[]
  /** Missing when nobody tells: what was known stays. */
  offers: OfferRecord[] | undefined
  config: CantonConfig
}

/** An account gets its address with its party, and keeps its id. */
export function readCantonAccount(
  info: AccountInfo,
  account: Account | undefined,
): Partial<CantonAccount> {
  const { party, balances, offers, config } = info as CantonAccountInfo
  const instrumentUtxoCounts: Record<string, number> = {}
  for (const { instrument_id: id, admin_id, utxo_count } of balances) {
    const key = isNativeInstrument(config, id, admin_id) ? id : getInstrumentKey(id, admin_id)
    instrumentUtxoCounts[key] = (instrumentUtxoCounts[key] ?? 0) + utxo_count
  }
  const isOnboarded = !!party?.is_onboarded
  const known = account && getCantonResources(account)?.pendingTransferProposals
  return {
    ...(party && { freshAddress: party.party_id }),
    readiness: isOnboarded ? { ready: true } : { ready: false, reason: 'not onboarded' },
    cantonResources: {
      isOnboarded,
      instrumentUtxoCounts,
      pendingTransferProposals:
        offers?.map(({ contract_id: contractId, ...offer }) => ({ contractId, ...offer })) ??
        known ??
        [],
    },
  }
}

export const cantonRawHooks: AccountRawHooks<CantonAccount> = {
  assignToAccountRaw(account, raw: CantonAccountRaw) {
    assignToAccountRaw(account, raw)
    if (account.cantonResources) raw.cantonResources = copyResources(account.cantonResources)
  },
  assignFromAccountRaw(raw: CantonAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    if (raw.cantonResources) account.cantonResources = copyResources(raw.cantonResources)
  },
}

function copyResources(resources: CantonResources): CantonResources {
  const { isOnboarded, instrumentUtxoCounts, pendingTransferProposals, publicKey, xpub } = resources
  return {
    isOnboarded,
    instrumentUtxoCounts,
    pendingTransferProposals,
    ...(publicKey && { publicKey }),
    ...(xpub && { xpub }),
  }
}

/** Somebody who offers coins to an account would lose them from sight with it. */
export function isEmptyCantonMainAccount(account: AccountLike): boolean {
  const resources = getCantonResources(account)
  return (
    account.type === 'Account' &&
    !!resources &&
    isAccountEmpty(account) &&
    !resources.pendingTransferProposals?.length
  )
}
