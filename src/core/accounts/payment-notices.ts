import type { Account, PaymentNotice } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { getAccountUnit, subAccountById } from './account-parts.ts'
import { getPurpose } from './payment-pairs.ts'

/** The account with a notice of each payment: it came to nothing, and the user may look hours later. */
export function addPaymentNotices(
  account: Account,
  payments: Operation[],
  reason?: PaymentNotice['reason'],
): Account {
  if (payments.length === 0) return account
  const notices = payments.map((payment): PaymentNotice => {
    const { accountId, value } = getPurpose(payment)
    const unit = getAccountUnit(subAccountById(account, accountId) ?? account)
    return { hash: payment.hash, value: value.toFixed(), unit, ...(reason && { reason }) }
  })
  const isTold = ({ hash }: PaymentNotice) => notices.some(one => one.hash === hash)
  const others = account.paymentNotices?.filter(one => !isTold(one)) ?? []
  return { ...account, paymentNotices: [...others, ...notices] }
}

/** Without those whose payment has turned up in the history after all. */
export const dropMistakenNotices = (account: Account): Account =>
  dropNotices(account, ({ hash }) => {
    const made = indexByHash(account.operations).get(hash)
    return !!made?.some(({ hasFailed }) => !hasFailed)
  })

export const closePaymentNotice = (account: Account, hash: string): Account =>
  dropNotices(account, notice => notice.hash === hash)

function dropNotices(account: Account, isOver: (notice: PaymentNotice) => boolean): Account {
  const { paymentNotices, ...rest } = account
  if (!paymentNotices?.some(isOver)) return account
  const open = paymentNotices.filter(notice => !isOver(notice))
  return open.length > 0 ? { ...rest, paymentNotices: open } : rest
}

type RefusedPayment = { accountId: string; operation: Operation }
const refused = new WeakMap<object, RefusedPayment>()

/** For whoever hears of the error when no screen is left to show it. */
export function nameRefused(error: unknown, payment: RefusedPayment): void {
  if (error instanceof Error) refused.set(error, payment)
}

export const findRefused = (error: Error): RefusedPayment | undefined => refused.get(error)
