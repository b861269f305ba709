import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'

/** Coins that nobody else sees. Each is spent as a whole, and what is left over comes back as a new one. */
export type PrivateRecord = {
  record_ciphertext: string
  /** The chain's name for it. */
  commitment: string
  tag: string
  /** Decimal. */
  microcredits: string
  /** As the SDK service has read it, which needs it again to spend it. */
  decryptedData: Record<string, unknown>
}

export type AleoResources = {
  /** Reads the private balance, and cannot spend it. The device has given it. */
  viewKey: string
  /** With the service that looks for records. */
  provableApi: { type: 'aleo'; provableId: string } | null
  /** Null until all records have been found once. */
  privateBalance: BigNumber | null
  unspentPrivateRecords: PrivateRecord[] | null
  lastPrivateSyncDate: Date | null
}

/** An account without resources is a public one. */
export type AleoAccount = Account & { aleoResources?: AleoResources }

export const getAleoResources = (account: object): AleoResources | undefined =>
  (account as AleoAccount).aleoResources

export const createAleoResources = (viewKey: string): AleoResources => ({
  viewKey,
  provableApi: null,
  privateBalance: null,
  unspentPrivateRecords: null,
  lastPrivateSyncDate: null,
})

export const getPrivateBalance = (account: object): BigNumber =>
  getAleoResources(account)?.privateBalance ?? new BigNumber(0)

/** What can be sent in public. */
export const getTransparentBalance = (account: Account): BigNumber =>
  BigNumber.max(0, account.spendableBalance.minus(getPrivateBalance(account)))

/** What happened to private coins. The public part of the same transaction has an operation of its own. */
export const isPrivateOperation = ({ extra }: Operation): boolean => extra?.isPrivate === true

type StoredResources = {
  viewKey: string
  provableApi: string | null
  privateBalance: string | null
  unspentPrivateRecords: string | null
  lastPrivateSyncDate: string | null
}
type AleoAccountRaw = AccountRaw & { aleoResources?: StoredResources }

export const aleoRawHooks: AccountRawHooks<AleoAccount> = {
  assignToAccountRaw(account, raw: AleoAccountRaw) {
    assignToAccountRaw(account, raw)
    const { aleoResources: own } = account
    if (!own) return
    raw.aleoResources = {
      viewKey: own.viewKey,
      provableApi: own.provableApi && JSON.stringify(own.provableApi),
      privateBalance: own.privateBalance?.toFixed() ?? null,
      unspentPrivateRecords: own.unspentPrivateRecords && JSON.stringify(own.unspentPrivateRecords),
      lastPrivateSyncDate: own.lastPrivateSyncDate?.toISOString() ?? null,
    }
  },
  assignFromAccountRaw(raw: AleoAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    const { aleoResources: stored } = raw
    if (!stored) return
    const { provableApi, privateBalance, unspentPrivateRecords, lastPrivateSyncDate } = stored
    account.aleoResources = {
      viewKey: stored.viewKey,
      provableApi: provableApi && JSON.parse(provableApi),
      privateBalance: privateBalance === null ? null : new BigNumber(privateBalance),
      unspentPrivateRecords: unspentPrivateRecords && JSON.parse(unspentPrivateRecords),
      lastPrivateSyncDate: lastPrivateSyncDate === null ? null : new Date(lastPrivateSyncDate),
    }
  },
}
