import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'

type Props = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  [more: string]: unknown
}

/** What the account's family wants the user to know before a payment arrives. */
export function FamilyReceiveWarning({ account, parentAccount, ...props }: Props) {
  if (!account) return null
  const Warning = findWarning(account, parentAccount)?.component
  return Warning && <Warning {...props} account={account} parentAccount={parentAccount ?? null} />
}

export const hasReceiveWarning = (account: AccountLike, parentAccount?: Account | null) =>
  findWarning(account, parentAccount) !== undefined

export function FamilyReceiveWarningFooter({ account, parentAccount, ...props }: Props) {
  if (!account) return null
  const Footer = findWarning(account, parentAccount)?.footer
  return Footer && <Footer {...props} account={account} parentAccount={parentAccount ?? null} />
}

/** What stands below an address that is given out. */
export function FamilyAddressNotice({ account, parentAccount, ...props }: Props) {
  if (!account) return null
  const Notice = findPieces(account, parentAccount)?.StepReceiveFundsPostAlert
  return Notice && <Notice {...props} account={account} parentAccount={parentAccount ?? null} />
}

const findWarning = (account: AccountLike, parentAccount: Account | null | undefined) =>
  findPieces(account, parentAccount)?.receiveWarning

const findPieces = (account: AccountLike, parentAccount: Account | null | undefined) =>
  getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
