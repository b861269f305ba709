import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { SignFlowInfos } from '#core/model/coin-module-descriptor.ts'
import type { Exchange } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import type { MethodParams, WalletApiWalletHandlers } from '../server/method-table.ts'
import type { WalletApiUiHooks } from '../types/ui-hooks.ts'
import type { AppAccount } from './app-accounts.ts'
import { type AppHost, getAppAccount } from './app-host.ts'
import { toSignFlowInfos } from './sign-flow-infos.ts'
import { findTarget } from './token-target.ts'
import { withOutcome, withReports } from './tracker.ts'

export function createExchangeHandlers(host: AppHost): WalletApiWalletHandlers {
  const { startExchangeDialog, completeExchangeDialog } = host.uiHooks
  return {
    ...(startExchangeDialog && {
      'exchange.start': request => handleStartExchange(host, request, startExchangeDialog),
    }),
    ...(completeExchangeDialog && {
      'exchange.complete': request => handleCompleteExchange(host, request, completeExchangeDialog),
    }),
  }
}

function handleStartExchange(
  host: AppHost,
  request: MethodParams<'exchange.start'>,
  askUser: NonNullable<WalletApiUiHooks['startExchangeDialog']>,
): Promise<string> {
  const page = host.getPage()
  return withReports(host, 'startExchange', () => page.askForDevice(askUser, request))
}

export async function handleCompleteExchange(
  host: AppHost,
  request: MethodParams<'exchange.complete'>,
  askUser: NonNullable<WalletApiUiHooks['completeExchangeDialog']>,
): Promise<string> {
  const page = host.getPage()
  const { provider, binaryPayload, signature, exchangeType, swapId, rate } = request
  host.tracking.completeExchangeRequested(host.manifest)
  const from = getAppAccount(host, request.fromAccountId)
  const to = await findReceiver(host, request)
  const feesStrategy = request.feeStrategy.toLowerCase()
  const infos = await toSignFlowInfos(from.mainAccount, request.transaction)
  const offer = {
    provider,
    exchange: describeExchange(from, to),
    transaction: await prepareExchangeTransaction(from, infos, feesStrategy),
    binaryPayload,
    signature,
    feesStrategy,
    exchangeType,
    swapId,
    rate,
  }
  return withOutcome(host, 'completeExchange', () => page.askForDevice(askUser, offer))
}

async function findReceiver(
  host: AppHost,
  { exchangeType, toAccountId, tokenCurrency }: MethodParams<'exchange.complete'>,
): Promise<AppAccount | undefined> {
  if (toAccountId) return findTarget(host, getAppAccount(host, toAccountId), tokenCurrency)
  if (exchangeType === ExchangeType.SWAP) throw new Error('To account required for swap')
}

/** The wallet's own transaction for what the app wants to send to the provider. */
export async function prepareExchangeTransaction(
  { account, parentAccount, mainAccount }: AppAccount,
  { kovaTx }: SignFlowInfos,
  feesStrategy: string,
) {
  const bridge = await getAccountBridge(account, parentAccount)
  const { recipient } = kovaTx
  const started = bridge.updateTransaction(bridge.createTransaction(mainAccount), { recipient })
  return bridge.updateTransaction(started, {
    ...kovaTx,
    feesStrategy,
    subAccountId: hasTokenAccountType(account) ? account.id : undefined,
  })
}

export function describeExchange(from: AppAccount, to: AppAccount | undefined): Exchange {
  return {
    fromAccount: from.account,
    fromParentAccount: from.parentAccount,
    fromCurrency: getAccountCurrency(from.account),
    ...(to && {
      toAccount: to.account,
      toParentAccount: to.parentAccount,
      toCurrency: getAccountCurrency(to.account),
    }),
  }
}
