import type { Account } from '#core/model/account.ts'

/** How the settings read and change an account. Whoever opens the dialog decides what happens then. */
export type AccountSettingsAdapter = {
  /** While a sync runs. */
  isNameEditDisabled: boolean
  /** For dates. */
  locale: string
  getAccountName(account: Account): string
  /** A short name for the kind of its addresses, where accounts of the currency differ in it. */
  getDerivationTag(account: Account): string | undefined
  renameAccount(account: Account, name: string): void
  removeAccount(account: Account): void
}
