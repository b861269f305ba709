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
import type { Exchange, ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { askToStartExchange } from '#renderer/screens/platform/questions/ask-to-start-exchange.ts'
import {
  type AppQuestion,
  openModalForApp,
} from '#renderer/screens/platform/questions/open-for-app.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { PERPS_PROVIDER } from '../perps-quotes.ts'
import type { PerpsDeposit } from './perps-deposit-dialog.tsx'
import { waitInDialog } from './perps-deposit-sign-dialog.tsx'

export type SentDeposit = { transactionHash: string; swapId: string }

/** The device begins the exchange, the provider signs an offer for it, and the user approves that. */
export async function runDeposit(
  store: AppStore,
  app: AppQuestion,
  deposit: PerpsDeposit,
  receiver: AccountLike,
): Promise<SentDeposit> {
  const exchange = describeExchange(store, deposit.account, receiver)
  const deviceTransactionId = await beginOnDevice(store, app, exchange)
  const offer = await waitInDialog(app, () => requestOffer(deposit, exchange, deviceTransactionId))
  const transactionHash = await completeOffer(store, app, offer)
  return { transactionHash, swapId: offer.swapId }
}

type DepositExchange = ReturnType<typeof describeExchange>

/** Gives the id for which the provider signs. */
const beginOnDevice = (store: AppStore, app: AppQuestion, exchange: DepositExchange) =>
  new Promise<string>((resolve, reject) => {
    const question = {
      ...app,
      onSuccess: ({ nonce }: { nonce: string }) => resolve(nonce),
      onError: reject,
    }
    const request = { exchangeType: ExchangeType.SWAP, provider: PERPS_PROVIDER, exchange }
    askToStartExchange(store, question, request, { flowInitiatedFrom: 'Perps' })
  })

async function requestOffer(
  { account, amount, quote }: PerpsDeposit,
  exchange: DepositExchange,
  deviceTransactionId: string,
) {
  const { fromParentAccount, fromCurrency, toCurrency, toParentAccount } = exchange
  const smallest = new BigNumber(amount).shiftedBy(getAccountUnit(account).magnitude)
  const { swapId, binaryPayload, signature, ...payin } = await requestSwapPayload({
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
      recipient: payin.payinAddress,
      amount: smallest,
      currency: fromCurrency,
      payinExtraId: payin.payinExtraId ?? null,
      extraTransactionParameters: payin.extraTransactionParameters ?? null,
    },
    account,
    fromParentAccount,
  )
  return {
    exchange,
    exchangeType: ExchangeType.SWAP,
    provider: PERPS_PROVIDER,
    swapId,
    transaction,
    binaryPayload,
    signature,
    rate: quote.amountTo.div(amount).toNumber(),
  } satisfies ExchangeOffer
}

/** Gives the hash of the payment, once it has been sent. */
async function completeOffer(store: AppStore, app: AppQuestion, offer: ExchangeOffer) {
  let close = () => {}
  const hash = await new Promise<string>((resolve, reject) => {
    close = openModalForApp(store, app, 'MODAL_COMPLETE_EXCHANGE', {
      ...offer,
      onResult: resolve,
      onCancel: reason => reject(toError(reason)),
    })
  })
  close()
  return hash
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
