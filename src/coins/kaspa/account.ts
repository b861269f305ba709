import type { Account } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AddressBranch } from './address-deriver.ts'
import type { SignedAmounts } from './transaction/check-amounts.ts'

type SyncedFields = {
  /** The chain's time of the last sync, in milliseconds. */
  lastSyncTimestamp: number
  nextChangeAddress: string
  nextChangeAddressType: AddressBranch
  nextChangeAddressIndex: number
  nextReceiveAddress: string
  nextReceiveAddressType: AddressBranch
  nextReceiveAddressIndex: number
  /** Those with a balance. */
  activeAddressCount: number
  signedAmounts: SignedAmounts
}
export type KaspaAccount = Account & Partial<SyncedFields>

const syncedFields = [
  'lastSyncTimestamp',
  'nextChangeAddress',
  'nextChangeAddressType',
  'nextChangeAddressIndex',
  'nextReceiveAddress',
  'nextReceiveAddressType',
  'nextReceiveAddressIndex',
  'activeAddressCount',
  'signedAmounts',
] as const satisfies (keyof SyncedFields)[]

export const kaspaAccountRawHooks: AccountRawHooks<KaspaAccount> = {
  assignToAccountRaw: (account, raw) => copyFields(account, raw),
  assignFromAccountRaw: (raw, account) => copyFields(raw, account),
}

function copyFields(from: object, to: object): void {
  const known = Object.entries(from).filter(([name]) => syncedFields.some(field => field === name))
  Object.assign(to, Object.fromEntries(known))
}
