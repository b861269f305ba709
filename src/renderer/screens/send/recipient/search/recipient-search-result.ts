import type { Account } from '#core/model/account.ts'
import type { ChecksumProblem } from '#core/model/coin-module-descriptor.ts'
import type { RecentAddress } from '#core/wallet-state/synced-data.ts'
import type { ContactAddressMatch } from '#packages/contacts/platform-contacts/find-contact.ts'

export type AddressErrorType =
  | 'incorrect_format'
  | 'incompatible_asset'
  | 'other_asset'
  | 'wallet_not_exist'
  | 'unknown_request'
  | ChecksumProblem

/** What a typed text stands for, and what the chain thinks of it. */
export type RecipientSearchResult = {
  /** "ens_resolved": a name that stands for a good address. Only these and "valid" can be paid. */
  status: 'idle' | 'loading' | 'invalid' | 'valid' | 'ens_resolved' | 'sanctioned'
  error?: AddressErrorType | undefined
  /** Of a payment link: what it asks for. */
  requestedAsset?: string | undefined
  bridgeErrors?: { recipient?: Error | undefined; sender?: Error | undefined } | undefined
  bridgeWarnings?: { recipient?: Error | undefined } | undefined
  isBridgeLoading: boolean
  hasBridgeValidationResult: boolean
  matchedAccounts: readonly Account[]
  matchedRecentAddress?: RecentAddress | undefined
  matchedContact?: ContactAddressMatch | undefined
  ensName?: string | undefined
  /** One of the user's own accounts. */
  isTalisoAccount: boolean
}
