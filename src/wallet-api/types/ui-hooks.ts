import type { Account, AccountLike } from '#core/model/account.ts'
import type { MessageToSign, SignFlowInfos } from '#core/model/coin-module-descriptor.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignedOperation } from '#core/model/sign-events.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import type { ExchangeType } from '#exchange/types/exchange-type.ts'
import type { KovaAppManifest } from './kova-app-manifest.ts'

/**
 * What an embedded app may ask the user. The wallet's screens ask it, and each names the app; a method
 * that needs a question which is missing here is not there for the app. Texts of an app are only text.
 */
export type WalletApiUiHooks = {
  requestAccount?: AskUser<AccountWish, PickedAccount>
  /** Shows the address and answers with it once the user is through. */
  receive?: AskUser<OneAccount & { address: string }, string>
  signTransaction?: AskUser<TransactionToSign, SignedOperation>
  signRawTransaction?: AskUser<RawTransactionToSign, SignedOperation>
  /** Answers with the signature. */
  signMessage?: AskUser<MessageFromApp, string>
  /** Begins an exchange on the device, which gives the id that the provider signs for. */
  startExchangeDialog?: AskUser<{ exchangeType: ExchangeType; provider?: string }, string>
  /** Answers with the hash of the payment, which is on its way from then on. */
  completeExchangeDialog?: AskUser<ExchangeOffer, string | Promise<string>>
  /** Lets the user choose a device for the app to speak with, and answers with the device's id. */
  chooseDevice?: AskUser<object, string>
  /** No question: a payment of the app has just been sent, as far as anybody knows. */
  afterBroadcast?(
    sent: OneAccount & {
      manifest: KovaAppManifest
      mainAccount: Account
      operation: Operation
      isUnanswered: boolean
      /** The user has asked for more about it. */
      detailsOpened?(): void
    },
  ): void
  /** The network has refused a payment of an app that is gone: only the wallet can tell the user. */
  onLateRefusal?(error: Error): void
}

/** Asks one question. The first report counts. */
export type AskUser<Question extends object, Answer> = (
  question: Question & {
    /** Who asks. Its address is that of the page. */
    manifest: KovaAppManifest
    /** Aborts when the app is gone and nobody waits for the answer: the dialog has to close. */
    signal: AbortSignal
    onSuccess(answer: Answer): void
    /** Also when the user refuses or leaves. */
    onError(error: Error): void
  },
) => void

type OneAccount = {
  account: AccountLike
  /** Of a token account. */
  parentAccount?: Account
}

/** How to offer the accounts, for the picker to check: the app sent all but the currencies. */
export type AccountWish = {
  /** Ids and patterns of the only currencies on offer; missing when the app may see all. */
  currencyIds?: string[]
  areCurrenciesFiltered: boolean
  showAccountFilter?: boolean
  drawerConfiguration?: unknown
  useCase?: string
  uiUseCase?: string
}
export type PickedAccount = OneAccount

/** Names of the device apps that a signature needs. */
export type SignOptions = {
  /** The one that signs, when it is not the one of the account. */
  useApp?: string
  dependencies?: string[]
}

export type TransactionToSign = OneAccount & { signFlowInfos: SignFlowInfos; options?: SignOptions }

export type RawTransactionToSign = OneAccount & {
  /** In the raw form of its chain. */
  transaction: string
  /** Whether it will be sent once it is signed. */
  broadcast: boolean
  options?: SignOptions
}

export type MessageFromApp = { account: Account; message: MessageToSign; options?: SignOptions }
