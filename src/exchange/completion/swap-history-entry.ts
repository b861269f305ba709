import {
  getAccountUnit,
  getMainAccount,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { KnownAccount } from '../known-accounts.ts'
import { addSwapToAccount } from '../swap-service/swap-history.ts'
import type { Exchange } from '../types/exchange.ts'

type SentSwap = {
  /** The payment, as it was broadcast. */
  result: { operation: Operation; swapId: string }
  exchange: Exchange
  transaction: TransactionCommon | null | undefined
  /** Smallest units of what is received for each smallest unit that is paid. */
  magnitudeAwareRate: BigNumber | number
  provider: string
}

/** What to do with which main account, once a swap has been sent. */
export function addToSwapHistory(
  swap: SentSwap,
): [accountId: string, update: (account: Account) => Account] | [] {
  const { fromAccount, fromParentAccount } = swap.exchange
  if (!fromAccount) return []
  const { operation } = swap.result
  return [
    getMainAccount(fromAccount, fromParentAccount).id,
    account => {
      if (!swap.transaction) return account
      const entry = createSwapHistoryEntry(swap, swap.transaction)
      return addPendingOperation(addSwapToAccount(account, fromAccount.id, entry), operation)
    },
  ]
}

function createSwapHistoryEntry(
  { result, exchange, magnitudeAwareRate, provider }: SentSwap,
  { amount }: TransactionCommon,
): SwapHistoryEntry {
  const { fromAccount, toAccount, toParentAccount, toCurrency } = exchange
  const { operation, swapId } = result
  const [tokenOperation] = hasTokenAccountType(fromAccount) ? (operation.subOperations ?? []) : []
  return {
    status: 'pending',
    provider,
    operationId: (tokenOperation ?? operation).id,
    swapId,
    receiverAccountId: toAccount ? getMainAccount(toAccount, toParentAccount).id : '',
    ...(toCurrency && isTokenCurrency(toCurrency) && { tokenId: toCurrency.id }),
    fromAmount: amount,
    // A rate is seldom a round number: 249999999.99… is what the provider has signed as 250000000.
    toAmount: amount.times(magnitudeAwareRate).decimalPlaces(9).integerValue(BigNumber.ROUND_DOWN),
  }
}

/** A swap that an app sent by itself. Its amounts are texts in whole units. */
export type SavedSwap = Pick<SwapHistoryEntry, 'provider' | 'swapId'> & {
  fromAmount: string
  toAmount: string
  status?: string
  finalAmount?: string
}

/** What the history of the account that paid keeps of it. */
export function toSwapHistoryEntry(
  { provider, swapId, status = 'pending', ...amounts }: SavedSwap,
  paymentHash: string,
  from: KnownAccount,
  to: KnownAccount,
): SwapHistoryEntry {
  const read = (amount: string | undefined, { account }: KnownAccount) =>
    readPositiveAmount(amount, getAccountUnit(account).magnitude)
  const finalAmount = read(amounts.finalAmount, to)
  return {
    provider,
    swapId,
    status,
    operationId: encodeOperationId(from.account.id, paymentHash, 'OUT'),
    receiverAccountId: to.mainAccount.id,
    ...(hasTokenAccountType(to.account) && { tokenId: to.account.token.id }),
    fromAmount: read(amounts.fromAmount, from) ?? new BigNumber(0),
    toAmount: read(amounts.toAmount, to) ?? new BigNumber(0),
    ...(finalAmount && { finalAmount }),
  }
}

/** From the rate between whole units, as quotes have it. */
export function getMagnitudeAwareRate(
  rate: BigNumber | number,
  fromCurrency: CryptoOrTokenCurrency,
  toCurrency: CryptoOrTokenCurrency,
): BigNumber {
  const magnitudeOf = ({ units: [unit] }: CryptoOrTokenCurrency) => unit?.magnitude ?? 0
  return new BigNumber(rate).shiftedBy(magnitudeOf(toCurrency) - magnitudeOf(fromCurrency))
}
