import { z } from 'zod'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { createAccountHandlers } from '../handlers/account-handlers.ts'
import type { AppAccount } from '../handlers/app-accounts.ts'
import { type AppHost, getAppAccount, getAppAccounts } from '../handlers/app-host.ts'
import { createExchangeHandlers } from '../handlers/exchange-handlers.ts'
import { toDialogAccount } from '../handlers/token-target.ts'
import { withOutcome } from '../handlers/tracker.ts'
import { withKovaAppContext } from '../handlers/with-app-context.ts'
import { serializeWalletApiAccount } from '../server/account-codec.ts'
import { bytes } from '../server/method-table.ts'
import type {
  WalletApiRequestHandler,
  WalletApiRequestHandlers,
} from '../server/wallet-api-server.ts'
import { createCurrencyList } from '../signing/currency-handlers.ts'
import { createSignedForApp } from '../signing/transaction-handlers.ts'
import {
  checkPlatformCompleteExchange,
  checkPlatformSignMessage,
  checkPlatformSignTransaction,
  type PlatformContext,
} from './platform-checks.ts'
import { platformTracking as events } from './platform-tracking.ts'
import { toPlatformAccount, toPlatformCurrency } from './platform-values.ts'

const exchangeType = z.literal([0, 1, 2])
const oneAccount = z.object({ accountId: z.string() })
const payment = oneAccount.extend({ transaction: z.unknown() })
const signedPayment = oneAccount.extend({ signedTransaction: z.object({ signature: z.string() }) })
const signedExchange = z.object({
  provider: z.string(),
  exchangeType,
  fromAccountId: z.string(),
  toAccountId: z.string().optional(),
  transaction: z.unknown(),
  binaryPayload: bytes,
  signature: bytes,
  feesStrategy: z.string(),
})

/**
 * What apps of the older interface ask for. It leads to the questions and the limits of today's interface.
 * Not verified against real apps: the names of the methods, and the forms of what they take and answer.
 */
export function createPlatformHandlers(appHost: AppHost): WalletApiRequestHandlers {
  const { manifest } = appHost
  const host = withOlderReports(appHost)
  const { signTransaction, signMessage, completeExchangeDialog } = host.uiHooks
  const {
    'account.request': requestAccount,
    'account.receive': receive,
    'exchange.start': startExchange,
  } = { ...createAccountHandlers(host), ...createExchangeHandlers(host) }
  const listCurrencies = createCurrencyList(host, toPlatformCurrency)
  const signedForApp = createSignedForApp(host)

  const getContext = (): PlatformContext => ({
    manifest,
    accounts: host.getAccounts(),
    tracking: events,
  })
  const describe = ({ account, parentAccount }: AppAccount) =>
    serializeWalletApiAccount(
      toPlatformAccount(host.getWalletState().accountNames, account, parentAccount),
    )

  return {
    listAccounts: () => getAppAccounts(host).map(describe),
    getAccount: method(oneAccount, ({ accountId }) => describe(getAppAccount(host, accountId))),
    listCurrencies: () => listCurrencies(),

    ...(requestAccount && {
      async requestAccount() {
        events.platformRequestAccountRequested(manifest)
        try {
          const { id } = await requestAccount({ areCurrenciesFiltered: false })
          events.platformRequestAccountSuccess(manifest)
          return describe(getAppAccount(host, id))
        } catch (error) {
          events.platformRequestAccountFail(manifest)
          throw error
        }
      },
    }),
    ...(receive && { receive: method(oneAccount, receive) }),
    ...(startExchange && { startExchange: method(z.object({ exchangeType }), startExchange) }),

    ...(signTransaction && {
      signTransaction: method(payment, ({ accountId, transaction }) => {
        const page = host.getPage()
        return checkPlatformSignTransaction(
          getContext(),
          accountId,
          transaction,
          async (account, parentAccount, signFlowInfos) => {
            const mainAccount = getMainAccount(account, parentAccount)
            const target = { account, parentAccount, mainAccount }
            const question = { ...toDialogAccount(target), signFlowInfos }
            const signedOperation = await withKovaAppContext(manifest, () =>
              withOutcome(host, 'signTransaction', () =>
                page.askForDevice(signTransaction, question),
              ),
            )
            const signature = await signedForApp.keep({ target, signedOperation })
            return { operation: {}, signature, expirationDate: null }
          },
        )
      }),
      broadcastSignedTransaction: method(signedPayment, ({ accountId, signedTransaction }) =>
        signedForApp.send(accountId, signedTransaction.signature),
      ),
    }),

    ...(signMessage && {
      signMessage: method(oneAccount.extend({ message: z.string() }), ({ accountId, message }) => {
        const page = host.getPage()
        return checkPlatformSignMessage(getContext(), accountId, message, (account, message) =>
          withKovaAppContext(manifest, () =>
            withOutcome(host, 'signMessage', () =>
              page.askForDevice(signMessage, { account, message }),
            ),
          ).catch(error => {
            if (isErrorNamed(error, 'RequestCancelled', 'UserRefusedOnDevice')) {
              events.platformSignMessageUserRefused(manifest)
            }
            throw error
          }),
        )
      }),
    }),

    ...(completeExchangeDialog && {
      completeExchange: method(signedExchange, request => {
        const page = host.getPage()
        return checkPlatformCompleteExchange(getContext(), request, offer =>
          withOutcome(host, 'completeExchange', () =>
            page.askForDevice(completeExchangeDialog, offer),
          ),
        )
      }),
    }),
  }
}

function method<Params>(
  params: z.ZodType<Params>,
  answer: (params: Params) => unknown,
): WalletApiRequestHandler {
  return request => answer(params.parse(request.params))
}

/** What today's functions report goes under the older names, such as "platformReceiveSuccess". */
function withOlderReports(host: AppHost): AppHost {
  const { manifest, tracking, uiHooks } = host
  const reports = Object.entries(events).map(([name, report]) => {
    const [first = '', ...rest] = name.slice('platform'.length)
    return [first.toLowerCase() + rest.join(''), report]
  })
  return {
    ...host,
    tracking: { ...tracking, ...Object.fromEntries(reports) },
    uiHooks: {
      ...uiHooks,
      afterBroadcast: sent =>
        uiHooks.afterBroadcast?.({
          ...sent,
          detailsOpened: () => events.platformBroadcastOperationDetailsClick(manifest),
        }),
    },
  }
}
