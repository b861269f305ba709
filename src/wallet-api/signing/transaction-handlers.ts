import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { getAccountBridge, getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { findUnanswered } from '#core/bridges/sending.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Operation } from '#core/model/operation.ts'
import type { BroadcastConfig, SignedOperation } from '#core/model/sign-events.ts'
import type { AppAccount } from '../handlers/app-accounts.ts'
import { type AppHost, getAppAccount } from '../handlers/app-host.ts'
import { toSignFlowInfos } from '../handlers/sign-flow-infos.ts'
import { findTarget, toDialogAccount } from '../handlers/token-target.ts'
import { withFailure, withOutcome, withReports } from '../handlers/tracker.ts'
import { withKovaAppContext } from '../handlers/with-app-context.ts'
import type { AppTransaction } from '../sdk/app-transaction.ts'
import type { AppPage } from '../server/app-page.ts'
import type { MethodParams, WalletApiWalletHandlers } from '../server/method-table.ts'
import type { SignOptions, WalletApiUiHooks } from '../types/ui-hooks.ts'

/** How many signed transactions wait for the app to have them sent. */
const MOST_SIGNED = 20

type SignTransaction = NonNullable<WalletApiUiHooks['signTransaction']>
type SignRawTransaction = NonNullable<WalletApiUiHooks['signRawTransaction']>

export function createTransactionHandlers(host: AppHost): WalletApiWalletHandlers {
  const { signTransaction, signRawTransaction } = host.uiHooks
  return {
    ...(signTransaction && createSignHandlers(host, signTransaction)),
    ...(signRawTransaction && createRawSignHandlers(host, signRawTransaction)),
  }
}

/**
 * An app names what the wallet signed for it to have it sent, and cannot make up an operation that the user
 * would see.
 */
export function createSignedForApp(host: AppHost) {
  const signedForApp = new Map<string, Signed>()
  return {
    async keep(signed: Signed): Promise<string> {
      const text = await toSignedText(signed.target, signed.signedOperation)
      signedForApp.set(text, signed)
      const [oldest = ''] = signedForApp.keys()
      if (signedForApp.size > MOST_SIGNED) signedForApp.delete(oldest)
      return text
    },

    async send(accountId: string, text: string): Promise<string> {
      const signed = await withFailure(host, 'broadcast', async () => {
        const signed = signedForApp.get(text)
        if (!signed) throw new Error('Transaction required')
        const { mainAccount } = getAppAccount(host, accountId)
        if (signed.target.mainAccount.id !== mainAccount.id) throw new Error('Transaction required')
        return signed
      })
      return (await sendSigned(host, host.getPage(), signed, {})).hash
    },
  }
}

function createSignHandlers(host: AppHost, askUser: SignTransaction): WalletApiWalletHandlers {
  const signedForApp = createSignedForApp(host)
  return {
    'transaction.sign': async request =>
      signedForApp.keep(await handleSignTransaction(host, host.getPage(), request, askUser)),

    'transaction.broadcast': ({ accountId, signedTransactionHex }) =>
      signedForApp.send(accountId, signedTransactionHex),

    async 'transaction.signAndBroadcast'(request) {
      const { transaction, meta } = request
      const page = host.getPage()
      const signed = await handleSignTransaction(host, page, request, askUser)
      const sponsored = 'sponsored' in transaction && !!transaction.sponsored
      return (await sendSigned(host, page, signed, { sponsored, meta })).hash
    },
  }
}

function createRawSignHandlers(
  host: AppHost,
  askUser: SignRawTransaction,
): WalletApiWalletHandlers {
  return {
    async 'transaction.signRaw'(request) {
      const page = host.getPage()
      const signed = await handleSignRawTransaction(host, page, request, askUser)
      const signedTransactionHex = await toSignedText(signed.target, signed.signedOperation)
      if (!request.broadcast) return { signedTransactionHex }
      const { hash } = await sendSigned(host, page, signed, {})
      return { signedTransactionHex, transactionHash: hash }
    },

    async 'bitcoin.signPsbt'({ accountId, psbt, broadcast }) {
      const page = host.getPage()
      const request = { accountId, transaction: psbt, broadcast }
      const signed = await handleSignRawTransaction(host, page, request, askUser)
      const psbtSigned = signed.signedOperation.rawData?.psbtSigned
      if (typeof psbtSigned !== 'string') {
        throw new Error('Missing psbtSigned in signed operation rawData')
      }
      if (!broadcast) return { psbtSigned }
      const { hash } = await sendSigned(host, page, signed)
      return { psbtSigned, txHash: hash }
    },
  }
}

type Signed = { target: AppAccount; signedOperation: SignedOperation }

function handleSignTransaction(
  host: AppHost,
  page: AppPage,
  { accountId, tokenCurrency, transaction, options, meta }: MethodParams<'transaction.sign'>,
  askUser: SignTransaction,
): Promise<Signed> {
  const findSender = async () => {
    const account = getAppAccount(host, findSenderId(transaction) ?? accountId)
    return findTarget(host, account, tokenCurrency)
  }
  return withKovaAppContext(host.manifest, async () => {
    host.tracking.signTransactionRequested(host.manifest, meta)
    const target = await withFailure(host, 'signTransaction', findSender, meta)
    const question = {
      ...toDialogAccount(target),
      signFlowInfos: await toSignFlowInfos(target.mainAccount, transaction),
      options: chooseApp(host, options),
    }
    const sign = () => page.askForDevice(askUser, question)
    return { target, signedOperation: await withOutcome(host, 'signTransaction', sign, meta) }
  })
}

/** Apps for Solana may name the token account beside the account that holds it. */
function findSenderId(transaction: AppTransaction): string | undefined {
  return 'model' in transaction ? transaction.model.uiState?.subAccountId : undefined
}

type RawRequest = Omit<MethodParams<'transaction.signRaw'>, 'options'> & { options?: SignOptions }

function handleSignRawTransaction(
  host: AppHost,
  page: AppPage,
  { accountId, transaction, broadcast = false, options }: RawRequest,
  askUser: SignRawTransaction,
): Promise<Signed> {
  const job = async () => {
    if (!transaction) throw new Error('Transaction required')
    const target = getAppAccount(host, accountId)
    const question = { ...toDialogAccount(target), transaction, broadcast, options }
    return { target, signedOperation: await page.askForDevice(askUser, question) }
  }
  return withKovaAppContext(host.manifest, () => withReports(host, 'signRawTransaction', job))
}

/** Dapps name the device app that signs for them in their manifest. */
function chooseApp(
  { manifest: { dapp } }: AppHost,
  options?: SignOptions,
): SignOptions | undefined {
  return dapp ? { useApp: dapp.pelloApp, dependencies: dapp.dependencies, ...options } : options
}

type Sending = { sponsored?: boolean; meta?: MethodParams<'transaction.sign'>['meta'] }

/** Without `sending` the chain gets the transaction and nothing about where it comes from. */
async function sendSigned(
  host: AppHost,
  page: AppPage,
  { target, signedOperation }: Signed,
  sending?: Sending,
): Promise<Operation> {
  const { manifest, mevProtected = false, uiHooks } = host
  const { account, parentAccount, mainAccount } = target
  const source = { type: 'kova-app', name: manifest.id } as const
  const { sponsored, meta } = sending ?? {}
  const { isEmbedded: isEmbeddedSwap, ...origin } = meta ?? {}
  const broadcastConfig: BroadcastConfig | undefined = sending && {
    mevProtected,
    source,
    ...(sponsored !== undefined && { sponsored }),
  }
  const bridge = await getAccountBridge(account, parentAccount)
  page.assertOpen()
  let isUnanswered = false
  const operation = getEnv('DISABLE_TRANSACTION_BROADCAST')
    ? signedOperation.operation
    : await withOutcome(
        host,
        'broadcast',
        () => bridge.broadcast({ account: mainAccount, signedOperation, broadcastConfig }),
        { ...describeSource(target), ...(meta && { isEmbeddedSwap, ...origin }) },
      ).catch(error => {
        const unanswered = findUnanswered(error)
        isUnanswered = unanswered !== undefined
        if (unanswered) return unanswered
        if (page.signal.aborted) uiHooks.onLateRefusal?.(error)
        throw error
      })
  try {
    uiHooks.afterBroadcast?.({
      ...toDialogAccount(target),
      manifest,
      mainAccount,
      operation,
      isUnanswered,
    })
  } catch (error) {
    // The money is on its way: the app must not think that it is not.
    appLogger.error('a payment was sent and cannot be shown', undefined, error)
  }
  return operation
}

function describeSource({ account, mainAccount }: AppAccount) {
  return { sourceCurrency: getAccountCurrency(account).name, network: mainAccount.currency.id }
}

/** Most chains take it as apps do. */
async function toSignedText(
  { mainAccount }: AppAccount,
  { signature }: SignedOperation,
): Promise<string> {
  const adapter = await loadCoinModulePart(getFamilyOfAccount(mainAccount), 'loadWalletApiAdapter')
  return adapter?.toSignedHex?.(signature) ?? signature
}
