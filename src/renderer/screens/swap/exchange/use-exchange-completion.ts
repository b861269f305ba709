import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { MaybeSent } from '#core/errors/coin-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  type CompletedSwap,
  completeSwapWithRetries,
  type SwapToComplete,
} from '#exchange/completion/complete-swap.ts'
import { isSignatureVerificationError } from '#exchange/completion/exchange-errors.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { useLateFailureToast } from '#renderer/screens/flow-frame/signing/use-late-failure-toast.ts'
import { getBegunExchange } from '#renderer/screens/platform/questions/ask-to-start-exchange.ts'
import type { CompleteExchangeRequest } from '#renderer/shell/device-action/adapters/complete-exchange-action.ts'
import type { SignTransactionRequest } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { payForExchange, type SentPayment, type SignedPayment } from './pay-for-exchange.ts'

/** What there is to see of an exchange. */
export type ExchangePhase =
  /** The wallet or the network is at work, not the device. */
  | { id: 'working' }
  /** The device checks the offer, and its user approves it. */
  | { id: 'approval'; request: CompleteExchangeRequest }
  | { id: 'signature'; request: SignTransactionRequest }
  | { id: 'sending' }
  | { id: 'failed'; error: Error }
  | { id: 'completed'; swapId: string | undefined; isUnanswered: boolean }

type Attempt = { onSuccess(swap: CompletedSwap): void; onCancel(error: unknown): void }

export type ExchangeAnswers = {
  /**
   * With the hash of the payment to come, once it is signed: whatever closes from then on takes nothing
   * back.
   */
  onResult(hash: Promise<string>): void
  /** Also when the user leaves before. */
  onCancel(reason: Error): void
}

type Outcome = { resolve(hash: string): void; reject(reason: Error): void }

/** Leads an offer from the device's approval to the payment. It goes on when nobody looks any more. */
export function useExchangeCompletion(offer: ExchangeOffer, answers: ExchangeAnswers) {
  const { exchange, exchangeType, provider, swapId } = offer
  const { fromAccount: account, fromParentAccount: parentAccount } = exchange
  const store = useAppStore()
  const { isEnabled: wallet40Ux } = useWallet40Flags('desktop')
  const showLateFailure = useLateFailureToast()
  const [phase, setPhase] = useState<ExchangePhase>({ id: 'working' })
  const attempt = useRef<Attempt>(undefined)
  /** Of the payment, once it is signed. */
  const outcome = useRef<Outcome>(undefined)
  const isGone = useRef(false)
  const failure = useRef<Error>(undefined)
  const payment = useRef<SentPayment>(undefined)

  /** Begins, and begins anew when the device did not take the provider's signature. */
  function show(next: Attempt) {
    attempt.current = next
    failure.current = undefined
    const { binaryPayload, signature, transaction } = offer
    setPhase({
      id: 'approval',
      request: { exchange, exchangeType, provider, transaction, binaryPayload, signature },
    })
  }

  async function complete(): Promise<void> {
    try {
      const { operationHash } = await (exchangeType === ExchangeType.SWAP
        ? completeSwapWithRetries(
            { tracking, showExchange: show },
            {
              provider,
              exchange,
              swapId: swapId ?? '',
              flags: { wallet40Ux },
              ...describeBegunExchange(),
              ...pickSigned(offer),
            },
          )
        : new Promise<CompletedSwap>((onSuccess, onCancel) => show({ onSuccess, onCancel })))
      const { operation, isUnanswered = false } = payment.current ?? {}
      if (operation && isUnanswered && isGone.current) {
        showLateFailure(new MaybeSent('', { operation }))
      }
      setPhase({ id: 'completed', swapId, isUnanswered })
      outcome.current?.resolve(operationHash)
    } catch (thrown) {
      // Reports call most failures otherwise than the user knows them.
      const isReported = isSignatureVerificationError(thrown)
      const error = isReported ? thrown : (failure.current ?? toError(thrown))
      failure.current = error
      setPhase({ id: 'failed', error })
      // Otherwise the app hears of it once the user has read it.
      if (!isGone.current) return
      if (outcome.current) showLateFailure(error)
      giveUp(error)
    }
  }

  function giveUp(reason: Error) {
    if (outcome.current) outcome.current.reject(reason)
    else answers.onCancel(reason)
  }

  function fail(error: Error) {
    failure.current = error
    setPhase({ id: 'working' })
    attempt.current?.onCancel(error)
  }

  /** What comes after the device's approval. */
  async function sign(transaction: TransactionCommon) {
    setPhase({ id: 'working' })
    const bridge = await getAccountBridge(account, parentAccount)
    const mainAccount = getMainAccount(account, parentAccount)
    const status = await bridge.getTransactionStatus(mainAccount, transaction)
    const signer = { account, ...(parentAccount && { parentAccount }), appName: 'Exchange' }
    setPhase({ id: 'signature', request: { ...signer, transaction, status } })
  }

  /** What comes after its signature. */
  async function send(signed: SignedPayment) {
    setPhase({ id: 'sending' })
    // First of all: who closes the dialog from here on calls nothing off.
    answers.onResult(promiseHash())
    payment.current = await payForExchange(store, offer, signed)
    const { operation } = payment.current
    const { hash: operationHash } = operation
    attempt.current?.onSuccess({ operation, operationHash, swapId: swapId ?? '' })
  }

  const failWith = (thrown: unknown) => fail(toError(thrown))

  function promiseHash(): Promise<string> {
    const hash = new Promise<string>((resolve, reject) => {
      outcome.current = { resolve, reject }
    })
    hash.catch(() => undefined) // nobody may wait any more
    return hash
  }

  const begin = useEffectEvent(complete)
  const leave = useEffectEvent(() => {
    isGone.current = true
    if (outcome.current && !failure.current) return
    const reason = failure.current ?? new Error('Interrupted by user')
    failure.current = reason
    attempt.current?.onCancel(reason)
    giveUp(reason)
  })
  useEffect(() => {
    void begin()
    return () => leave()
  }, [])

  return {
    phase,
    fail,
    sign: (transaction: TransactionCommon) => sign(transaction).catch(failWith),
    send: (signed: SignedPayment) => send(signed).catch(failWith),
  }
}

const tracking = {
  swapSignatureVerificationRetry: report('Swap signature verification retry'),
  completeExchangeSuccess: report('Swap completed'),
}

function report(event: string) {
  return (properties: Record<string, unknown>) => {
    const flowInitiatedFrom = getBegunExchange()?.origin.flowInitiatedFrom
    void track(event, { ...properties, flowInitiatedFrom })
  }
}

function describeBegunExchange() {
  const { device, exchangeAppVersion, signingAppName, signingAppVersion, origin } =
    getBegunExchange() ?? {}
  return {
    deviceModelId: device?.modelId,
    exchangeAppVersion,
    signingAppName,
    signingAppVersion,
    isEmbedded: origin?.isEmbedded,
    swapEntryPoint: origin?.swapEntryPoint,
  }
}

const pickSigned = ({
  transaction,
  binaryPayload,
  signature,
  rate,
}: ExchangeOffer): Pick<
  SwapToComplete,
  'transaction' | 'binaryPayload' | 'signature' | 'rate'
> => ({
  transaction,
  binaryPayload,
  signature,
  ...(rate !== undefined && { rate }),
})
