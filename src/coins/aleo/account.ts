import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

/** Coins that nobody else sees. Each is spent as a whole, and what is left over comes back as a new one. */
export type PrivateRecord = {
  record_ciphertext: string
  /** The chain's name for it. */
  commitment: string
  tag: string
  /** Decimal. Of a token, its smallest unit. */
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

/** What a token account keeps as its `details`, once its private coins have been looked for. */
export type AleoTokenDetails = { unspentPrivateRecords?: PrivateRecord[] }

export const getAleoResources = (account: object): AleoResources | undefined =>
  (account as AleoAccount).aleoResources

export const createAleoResources = (viewKey: string): AleoResources => ({
  viewKey,
  provableApi: null,
  privateBalance: null,
  unspentPrivateRecords: null,
  lastPrivateSyncDate: null,
})

/** Of the account's coins, or of a token. Null until they have been looked for. */
export function getUnspentRecords(holder: AccountLike): PrivateRecord[] | null {
  if (holder.type === 'Account') return getAleoResources(holder)?.unspentPrivateRecords ?? null
  return (holder.details as AleoTokenDetails | undefined)?.unspentPrivateRecords ?? null
}

export const sumRecords = (records: readonly PrivateRecord[]): BigNumber =>
  BigNumber.sum(0, ...records.map(({ microcredits }) => microcredits))

/** Null until it is known. */
export function findPrivateBalance(holder: AccountLike): BigNumber | null {
  if (holder.type === 'Account') return getAleoResources(holder)?.privateBalance ?? null
  const records = getUnspentRecords(holder)
  return records && sumRecords(records)
}

export const getPrivateBalance = (holder: AccountLike): BigNumber =>
  findPrivateBalance(holder) ?? new BigNumber(0)

/** What can be sent in public. */
export const getTransparentBalance = (holder: AccountLike): BigNumber =>
  BigNumber.max(0, holder.spendableBalance.minus(getPrivateBalance(holder)))

/** By commitment: what a private payment takes, until the chain has it. */
export const listSpentRecords = ({ extra }: Operation): string[] => extra?.spentRecords ?? []

/** What happened to private coins. The public part of the same transaction has an operation of its own. */
export const isPrivateOperation = ({ extra }: Operation): boolean => extra?.isPrivate === true

/** Without those that only stand for what a token did. */
export const listPrivateOperations = ({ operations }: AccountLike): Operation[] =>
  operations.filter(operation => isPrivateOperation(operation) && !operation.extra.isFrame)
