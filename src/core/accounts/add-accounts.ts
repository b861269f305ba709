import type { Account } from '#core/model/account.ts'
import { getDefaultAccountName } from './account-name.ts'

export type AddAccountsSection = {
  id: 'importable' | 'creatable' | 'imported'
  selectable: boolean
  defaultSelected: boolean
  data: Account[]
}

type SectionOptions = { scanning?: boolean; preferredNewAccountSchemes?: readonly string[] }

/** Sorts what a scan found by what the user can do with it. */
export function buildAddAccountsSections(
  existingAccounts: readonly Account[],
  scannedAccounts: readonly Account[],
  { scanning = false, preferredNewAccountSchemes }: SectionOptions = {},
): { sections: AddAccountsSection[]; alreadyEmptyAccount: Account | undefined } {
  const findTwin = (account: Account) => existingAccounts.find(one => isSameAccount(one, account))
  const news = scannedAccounts.filter(account => !findTwin(account))
  const importable = news.filter(account => account.used)
  const creatable = ofPreferredScheme(
    news.filter(account => !account.used),
    preferredNewAccountSchemes,
  )
  const imported = [
    ...new Set(scannedAccounts.map(findTwin).filter(account => account !== undefined)),
  ]

  const sections: AddAccountsSection[] = []
  if (importable.length > 0) {
    sections.push({ id: 'importable', selectable: true, defaultSelected: true, data: importable })
  }
  // After the scan the section stays even when it is empty, to say why no account can be made.
  if (creatable.length > 0 || !scanning) {
    sections.push({ id: 'creatable', selectable: true, defaultSelected: false, data: creatable })
  }
  if (imported.length > 0) {
    sections.push({ id: 'imported', selectable: false, defaultSelected: false, data: imported })
  }
  return { sections, alreadyEmptyAccount: imported.find(account => !account.used) }
}

type AddAccountsInput = {
  existingAccounts: readonly Account[]
  scannedAccounts: readonly Account[]
  selectedIds: readonly string[]
  /** By account id, those that the user chose. */
  names: Readonly<Record<string, string>>
}

type AddAccountsAction = {
  type: 'ADD_ACCOUNTS'
  payload: { allAccounts: Account[]; editedNames: Record<string, string> }
}

export function isAddAccountsAction(action: { type: string }): action is AddAccountsAction {
  return action.type === 'ADD_ACCOUNTS'
}

export function buildAddAccountsAction({
  existingAccounts,
  scannedAccounts,
  selectedIds,
  names,
}: AddAccountsInput): AddAccountsAction {
  const selected = scannedAccounts.filter(({ id }) => selectedIds.includes(id))
  const allAccounts: Account[] = []
  for (const account of [...existingAccounts, ...selected]) {
    if (allAccounts.some(one => isSameAccount(one, account))) continue
    allAccounts.push(selected.find(one => isSameAccount(one, account)) ?? account)
  }
  const ids = new Set(allAccounts.map(({ id }) => id))
  const editedNames = Object.fromEntries(Object.entries(names).filter(([id]) => ids.has(id)))
  for (const account of allAccounts) {
    if (editedNames[account.id] || existingAccounts.some(one => isSameAccount(one, account)))
      continue
    const name = findFreeName(account, allAccounts, editedNames)
    if (name !== getDefaultAccountName(account)) editedNames[account.id] = name
  }
  return { type: 'ADD_ACCOUNTS', payload: { allAccounts, editedNames } }
}

/** Accounts of several recovery phrases have the same numbers, and would be called the same. */
function findFreeName(
  account: Account,
  accounts: readonly Account[],
  names: AddAccountsInput['names'],
): string {
  const usual = getDefaultAccountName(account)
  const taken = accounts
    .filter(
      one =>
        one !== account &&
        one.currency.id === account.currency.id &&
        one.derivationMode === account.derivationMode &&
        one.index === account.index,
    )
    .map(({ id }) => names[id] || usual)
  let name = usual
  for (let number = 2; taken.includes(name); number++) name = `${usual} (${number})`
  return name
}

/** One account can have had several ids in the course of the app's versions. */
function isSameAccount(a: Account, b: Account): boolean {
  if (a.id === b.id) return true
  if (a.currency.id !== b.currency.id) return false
  return a.freshAddress === b.freshAddress || (!!a.xpub && a.xpub === b.xpub)
}

function ofPreferredScheme(accounts: Account[], schemes?: readonly string[]): Account[] {
  const scheme = schemes?.find(one => accounts.some(account => account.derivationMode === one))
  return schemes ? accounts.filter(account => account.derivationMode === scheme) : accounts
}
