import { getMainAccount } from '#core/accounts/account-parts.ts'
import { nameRefused } from '#core/accounts/payment-notices.ts'
import { findUnanswered } from '#core/bridges/sending.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { broadcast } from '#core/transactions/use-broadcast.ts'
import { SwapOfferExpired } from '#exchange/completion/exchange-errors.ts'
import { isSponsored } from '#exchange/completion/exchange-transaction.ts'
import { isOfferExpired } from '#exchange/completion/expired-offers.ts'
import { addToSwapHistory } from '#exchange/completion/swap-history-entry.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { logBroadcastResult } from '#renderer/shell/monitoring/log-broadcast-result.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { mevProtectionSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { getOfferedRate } from './offered-amounts.ts'

export type SignedPayment = { transaction: TransactionCommon; signedOperation: SignedOperation }

export type SentPayment = {
  operation: Operation
  /** Nobody said whether it has arrived. */
  isUnanswered: boolean
}

/** Sends what the device has signed for an offer. A swap stands in the history together with its payment. */
export async function payForExchange(
  { getState, dispatch }: AppStore,
  offer: ExchangeOffer,
  { transaction, signedOperation }: SignedPayment,
): Promise<SentPayment> {
  const { fromAccount, fromParentAccount, toCurrency } = offer.exchange
  await refuseExpired(offer, signedOperation.operation)
  // What comes in a hidden token would look lost.
  if (toCurrency) dispatch(showToken(toCurrency.id))
  try {
    const operation = await broadcast(signedOperation, {
      account: fromAccount,
      parentAccount: fromParentAccount ?? null,
      logger: logBroadcastResult,
      broadcastConfig: {
        mevProtected: mevProtectionSelector(getState()),
        source: { type: 'swap', name: offer.provider },
        sponsored: isSponsored(offer.transaction),
      },
      alongside: (payer, operation) => rememberSwap(payer, operation, offer, transaction),
    })
    return { operation, isUnanswered: false }
  } catch (thrown) {
    const operation = findUnanswered(thrown)
    if (!operation) throw thrown
    return { operation, isUnanswered: true }
  }
}

/** The device shows its question for hours, if need be. */
async function refuseExpired(offer: ExchangeOffer, operation: Operation): Promise<void> {
  const { exchange, exchangeType, provider, swapId } = offer
  if (exchangeType !== ExchangeType.SWAP || !swapId) return
  if (!(await isOfferExpired({ provider, swapId }))) return
  const error = new SwapOfferExpired()
  const accountId = getMainAccount(exchange.fromAccount, exchange.fromParentAccount).id
  nameRefused(error, { accountId, operation })
  throw error
}

function rememberSwap(
  payer: Account,
  operation: Operation,
  offer: ExchangeOffer,
  transaction: TransactionCommon,
): Account {
  const { exchange, exchangeType, provider, swapId } = offer
  if (exchangeType !== ExchangeType.SWAP || !swapId) return payer
  const [, update] = addToSwapHistory({
    result: { operation, swapId },
    exchange,
    provider,
    transaction,
    magnitudeAwareRate: getOfferedRate(offer),
  })
  return update?.(payer) ?? payer
}
