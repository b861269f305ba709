import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { MessageToSign, SignFlowInfos } from '#core/model/coin-module-descriptor.ts'
import { resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { type AppAccount, accountsOfApp } from '../handlers/app-accounts.ts'
import { describeExchange, prepareExchangeTransaction } from '../handlers/exchange-handlers.ts'
import { prepareAppMessage } from '../handlers/prepare-app-message.ts'
import { toPlatformSignFlowInfos } from '../handlers/sign-flow-infos.ts'
import { deserializeTransaction } from '../sdk/app-transaction.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { PlatformTracking } from './platform-tracking.ts'

// What apps of the older interface ask for is checked here, before the wallet asks its user.

export type PlatformContext = {
  manifest: KovaAppManifest
  /** Those that the user has chosen for the app. */
  accounts: readonly Account[]
  tracking: PlatformTracking
}

const findAccount = ({ manifest, accounts }: PlatformContext, id: string | undefined) =>
  id ? resolveWalletApiAccountId(accountsOfApp(manifest, accounts), id) : undefined

type AskToSign<Result> = (
  account: AccountLike,
  parentAccount: Account | undefined,
  infos: SignFlowInfos,
) => Result

export async function checkPlatformSignTransaction<Result>(
  context: PlatformContext,
  accountId: string,
  serialisedTransaction: unknown,
  askUser: AskToSign<Result>,
): Promise<Awaited<Result>> {
  const { tracking, manifest } = context
  const refuse = (message: string) => {
    tracking.platformSignTransactionFail(manifest)
    return new Error(message)
  }
  tracking.platformSignTransactionRequested(manifest)
  if (!serialisedTransaction) throw refuse('Transaction required')
  const transaction = deserializeTransaction(serialisedTransaction)
  const known = findAccount(context, accountId)
  if (!known) throw refuse('Account required')
  const infos = await toPlatformSignFlowInfos(known.mainAccount, transaction)
  return await askUser(known.account, known.parentAccount, infos)
}

type ExchangeRequest = Pick<
  ExchangeOffer,
  'provider' | 'binaryPayload' | 'signature' | 'exchangeType'
> & { fromAccountId: string; toAccountId?: string; transaction: unknown; feesStrategy: string }

export async function checkPlatformCompleteExchange<Result>(
  context: PlatformContext,
  { fromAccountId, toAccountId, transaction, ...offer }: ExchangeRequest,
  askUser: (offer: ExchangeOffer) => Result,
): Promise<Awaited<Result>> {
  context.tracking.platformCompleteExchangeRequested(context.manifest)
  const from = findAccount(context, fromAccountId)
  const to: AppAccount | undefined = findAccount(context, toAccountId)
  if (!from || (offer.exchangeType === ExchangeType.SWAP && !to))
    throw new Error('Account required')
  const infos = await toPlatformSignFlowInfos(from.mainAccount, deserializeTransaction(transaction))
  return await askUser({
    ...offer,
    exchange: describeExchange(from, to),
    transaction: await prepareExchangeTransaction(from, infos, offer.feesStrategy),
  })
}

export async function checkPlatformSignMessage<Result>(
  context: PlatformContext,
  accountId: string,
  message: string,
  askUser: (account: Account, message: MessageToSign) => Result,
): Promise<Awaited<Result>> {
  const { tracking, manifest } = context
  tracking.platformSignMessageRequested(manifest)
  const prepare = async () => {
    const account = findAccount(context, accountId)?.account
    if (!account) throw new Error(`account with id "${accountId}" not found`)
    if (hasTokenAccountType(account)) throw new Error('account provided should be the main one')
    return { account, prepared: await prepareAppMessage(account, message) }
  }
  const { account, prepared } = await prepare().catch(error => {
    tracking.platformSignMessageFail(manifest)
    throw error
  })
  return await askUser(account, prepared)
}
