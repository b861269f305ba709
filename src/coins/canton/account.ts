import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { AccountInfo } from '#core/model/coin-api.ts'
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

export const getInstrumentKey = ({ id, admin }: { id: string; admin?: string | undefined }) =>
  admin ? `${id}-${admin}` : id

export type CantonAccountInfo = AccountInfo & {
  party: PartyRecord | undefined
  balances: BalanceRecord[]
  offers: OfferRecord[]
  nativeInstrumentId: string
}

/** An account gets its address with its party, and keeps its id. */
export function readCantonAccount(info: AccountInfo): Partial<CantonAccount> {
  const { party, balances, offers, nativeInstrumentId } = info as CantonAccountInfo
  const instrumentUtxoCounts: Record<string, number> = {}
  for (const { instrument_id: id, admin_id, utxo_count } of balances) {
    const admin = id === nativeInstrumentId ? undefined : admin_id
    const key = getInstrumentKey({ id, admin })
    instrumentUtxoCounts[key] = (instrumentUtxoCounts[key] ?? 0) + utxo_count
  }
  const isOnboarded = !!party?.is_onboarded
  return {
    ...(party && { freshAddress: party.party_id }),
    readiness: isOnboarded ? { ready: true } : { ready: false, reason: 'not onboarded' },
    cantonResources: {
      isOnboarded,
      instrumentUtxoCounts,
      pendingTransferProposals: offers.map(({ contract_id: contractId, ...offer }) => ({
        contractId,
        ...offer,
      })),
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
