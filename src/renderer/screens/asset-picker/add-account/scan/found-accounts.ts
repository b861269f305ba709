import { type AddAccountsSection, buildAddAccountsSections } from '#core/accounts/add-accounts.ts'
import type { Account } from '#core/model/account.ts'
import type { AddAccountWarningReason } from '../flow/add-account-steps.ts'

export type FoundAccounts = {
  /** Used ones that the wallet does not have yet. */
  importable: Account[]
  /** Unused ones that the user can begin to use. */
  creatable: Account[]
  /** The wallet has them. */
  imported: Account[]
  /** One of `imported` that is still unused. */
  alreadyEmptyAccount: Account | undefined
}

type Scan = {
  existingAccounts: Account[]
  scannedAccounts: Account[]
  scanning: boolean
  /** New accounts are offered only of the first of these that has any; of all kinds without them. */
  preferredNewAccountSchemes?: string[] | undefined
}

export function sortFoundAccounts(scan: Scan): FoundAccounts {
  const { existingAccounts, scannedAccounts, scanning, preferredNewAccountSchemes } = scan
  const { sections, alreadyEmptyAccount } = buildAddAccountsSections(
    existingAccounts,
    scannedAccounts,
    { scanning, preferredNewAccountSchemes },
  )
  const pick = (id: AddAccountsSection['id']) =>
    sections.find(section => section.id === id)?.data ?? []
  return {
    importable: pick('importable'),
    // The usual kind of account is looked for last: until then it is not known which one to offer.
    creatable: scanning ? [] : pick('creatable'),
    imported: pick('imported'),
    alreadyEmptyAccount,
  }
}

/** Why there is nothing to add, unless there is. */
export function findWarningReason(found: FoundAccounts): AddAccountWarningReason | undefined {
  if (found.importable.length > 0 || found.creatable.length > 0) return undefined
  if (found.alreadyEmptyAccount) return 'ALREADY_EMPTY_ACCOUNT'
  return found.imported.length > 0 ? 'NO_ACCOUNTS_ADDED' : 'NO_ASSOCIATED_ACCOUNTS'
}
