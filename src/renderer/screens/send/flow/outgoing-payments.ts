import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { addressesMatch } from '#packages/contacts/platform-contacts/find-contact.ts'

/** Anybody can move no token at all from here to an address of theirs: that is no payment. */
export const isPayment = ({ type, value }: Operation): boolean => type === 'OUT' && value.gt(0)

export const isPaymentTo = (operation: Operation, address: string): boolean =>
  isPayment(operation) && operation.recipients.some(recipient => addressesMatch(recipient, address))

/** In whatever the account holds. */
export function listPayments(account: AccountLike, parentAccount?: Account | null): Operation[] {
  const { operations, subAccounts = [] } = getMainAccount(account, parentAccount)
  return [operations, ...subAccounts.map(({ operations }) => operations)].flat().filter(isPayment)
}

/** Whoever wants to be asked for memos no more still pays exchanges, which need one each time. */
export function hasHadMemo(
  address: string,
  account: AccountLike,
  parentAccount?: Account | null,
): boolean {
  return listPayments(account, parentAccount).some(
    payment =>
      isPaymentTo(payment, address) && !!(payment.extra?.memo || payment.extra?.comment?.text),
  )
}
