import {
  getAccountCurrency,
  getAccountUnit,
  getParentAccount,
} from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { AccountLike } from '#core/model/account.ts'
import { createExchangeTransaction } from '#exchange/completion/exchange-transaction.ts'
import { requestSwapPayload } from '#exchange/swap-service/swap-client.ts'
import type { Exchange } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { askToStartExchange } from '#renderer/screens/platform/questions/ask-to-start-exchange.ts'
import { openModalForApp } from '#renderer/screens/platform/questions/open-for-app.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { PERPS_PROVIDER } from '../perps-quotes.ts'
import type { PerpsDeposit } from './perps-deposit-dialog.tsx'

type App = { manifest: KovaAppManifest; signal: AbortSignal }

export type SentDeposit = { transactionHash: string; swapId: string }

/** The device begins the exchange, the provider signs an offer for it, and the user approves that. */
export async function runDeposit(
  store: AppStore,
  app: App,
  { account, amount, quote }: PerpsDeposit,
  receiver: AccountLike,
): Promise<SentDeposit> {
  const exchange = describeExchange(store, account, receiver)
  const deviceTransactionId = await new Promise<string>((resolve, reject) => {
    const question = {
      ...app,
      onSuccess: ({ nonce }: { nonce: string }) => resolve(nonce),
      onError: reject,
    }
    const exchangeType = ExchangeType.SWAP
    const request = { exchangeType, provider: PERPS_PROVIDER, exchange }
    askToStartExchange(store, question, request, { flowInitiatedFrom: 'Perps' })
  })
  app.signal.throwIfAborted()

  const { fromParentAccount, fromCurrency, toCurrency, toParentAccount } = exchange
  const smallest = new BigNumber(amount).shiftedBy(getAccountUnit(account).magnitude)
  const offer = await requestSwapPayload({
    provider: PERPS_PROVIDER,
    deviceTransactionId,
    amountFrom: amount,
    from: fromCurrency.id,
    to: toCurrency.id,
    address: toParentAccount.freshAddress,
    refundAddress: fromParentAccount.freshAddress,
    amountFromInSmallestDenomination: smallest.toFixed(),
    ...(quote.quoteId && { rateId: quote.quoteId }),
  })
  const transaction = await createExchangeTransaction(
    {
      recipient: offer.payinAddress,
      amount: smallest,
      currency: fromCurrency,
      payinExtraId: offer.payinExtraId ?? null,
      extraTransactionParameters: offer.extraTransactionParameters ?? null,
    },
    account,
    fromParentAccount,
  )
  const { swapId, binaryPayload, signature } = offer
  const transactionHash = await new Promise<string>((resolve, reject) =>
    openModalForApp(store, app, 'MODAL_COMPLETE_EXCHANGE', {
      exchange,
      exchangeType: ExchangeType.SWAP,
      provider: PERPS_PROVIDER,
      swapId,
      transaction,
      binaryPayload,
      signature,
      rate: quote.amountTo.div(amount).toNumber(),
      onResult: resolve,
      onCancel: reason => reject(toError(reason)),
    }),
  )
  return { transactionHash, swapId }
}

function describeExchange({ getState }: AppStore, from: AccountLike, to: AccountLike) {
  const accounts = accountsSelector(getState())
  const findMain = (account: AccountLike) => {
    const main = account.type === 'Account' ? account : getParentAccount(account, accounts)
    if (!main) throw new Error('The account was removed')
    return main
  }
  return {
    fromAccount: from,
    fromParentAccount: findMain(from),
    fromCurrency: getAccountCurrency(from),
    toAccount: to,
    toParentAccount: findMain(to),
    toCurrency: getAccountCurrency(to),
  } satisfies Exchange
}
