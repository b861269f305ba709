import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { InvalidTransactionError } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { type BroadcastErrorUrls, toTransactionBroadcastError } from '#core/errors/wallet-errors.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

type Failure = {
  error: Error
  /** The device had signed, so that the network had the last word. */
  signed: boolean
  account: AccountLike
  parentAccount?: Account | null | undefined
  urls: BroadcastErrorUrls
}

export type SendErrorExplanation =
  | { isBroadcastError: false; error: Error }
  | {
      isBroadcastError: true
      error: ReturnType<typeof toTransactionBroadcastError>
      /** Nobody answered: the payment may be on its way all the same. */
      maybeSent: boolean
    }

export function explainSendError({ signed, urls, ...failure }: Failure): SendErrorExplanation {
  const { account, parentAccount } = failure
  const { currency } = getMainAccount(account, parentAccount)
  const explained = findRefusal(failure)
  if (explained) return { isBroadcastError: false, error: explained }
  if (isInvalidTransaction(failure.error)) {
    return {
      isBroadcastError: false,
      error: new InvalidTransactionError('InvalidTransactionError'),
    }
  }
  const { error } = failure
  if (!signed) return { isBroadcastError: false, error }
  const coin = getAccountCurrency(account).ticker
  return {
    isBroadcastError: true,
    error: toTransactionBroadcastError(error, urls, { coin, network: currency.name }),
    maybeSent: isWithoutAnswer(error),
  }
}

/** Somebody else may have the signature when the wallet finds out that it is no good. */
export const isSurelyUnsent = (error: Error): boolean => !('mayBeSent' in error)

type Refusal = Pick<Failure, 'error' | 'account' | 'parentAccount'>

function findRefusal({ error, account, parentAccount }: Refusal): Error | undefined {
  const { currency } = getMainAccount(account, parentAccount)
  return findCoinModuleOf(currency)?.explainSendError?.(error) ?? findCommonRefusal(error)
}

/** Many chains refuse a payment for these. They say by themselves what to do. */
const findCommonRefusal = (error: Error) =>
  isErrorNamed(error, 'TransactionExpired', 'UsedNonceError', 'PreviousTransactionPending')
    ? error
    : undefined

const isInvalidTransaction = (error: Error) =>
  /invalid transaction/i.test(error.message) || isErrorNamed(error, 'InvalidTransactionError')

/** What the user can mend, or what mends itself. A second signature could pay a second time. */
export const canRetrySending = ({ signed, ...refusal }: Omit<Failure, 'urls'>): boolean =>
  isErrorNamed(findRefusal(refusal), 'TransactionExpired') ||
  (!signed &&
    isErrorNamed(
      refusal.error,
      'TalisoAPI5xx',
      'NetworkDown',
      'UnexpectedHttpAnswer',
      'ExplorerRateLimitError',
      'DeviceLockedError',
      'LockedDeviceError',
      'UserRefusedOnDevice',
      'DisconnectedDevice',
      'DisconnectedDeviceDuringOperation',
      'TransportStatusError',
    ))
