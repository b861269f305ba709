import { APP_VERSION } from '#core/env/app-version.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BroadcastSource } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

export const TransactionPathway = {
  Send: 'send',
  WalletApiSignAndBroadcast: 'wallet-api/transaction.signAndBroadcast',
  Dapp: 'dApp/eth_sendTransaction',
  Swap: 'swap',
  Unknown: 'unknown',
} as const
export type TransactionPathway = (typeof TransactionPathway)[keyof typeof TransactionPathway]

export const TransactionStage = { Sign: 'sign', Broadcast: 'broadcast' } as const
export type TransactionStage = (typeof TransactionStage)[keyof typeof TransactionStage]

/** How one attempt to sign or broadcast a transaction went, without amounts or addresses. */
export type TransactionEvent = {
  stage: TransactionStage
  status: 'success' | 'failure' | 'abandoned'
  family: string
  currencyId: string
  tokenId?: string
  pathway: TransactionPathway
  source: BroadcastSource
  manifestId?: string
  isTestnet: boolean
  isSendMax: boolean
  appVersion: string
  error?: { name: string; message: string }
  errorCategory?: ErrorCategory
  /** For the operational records only, not for the figures on user behaviour. */
  operationalOnly?: boolean
}

type SignAttempt = {
  account: AccountLike
  mainAccount: Account
  pathway: TransactionPathway
  manifestId?: string
  transaction: Pick<TransactionCommon, 'useAllAmount'>
}

export function buildSignObservabilityEvent(attempt: SignAttempt): TransactionEvent {
  const { account, mainAccount, pathway, manifestId, transaction } = attempt
  const { currency } = mainAccount
  return {
    stage: TransactionStage.Sign,
    status: 'success',
    family: currency.family,
    currencyId: currency.id,
    ...(account.type === 'TokenAccount' && { tokenId: account.token.id }),
    pathway,
    source: manifestId
      ? { type: 'kova-app', name: manifestId }
      : { type: 'coin-module', name: 'taliso-kova-desktop' },
    ...(manifestId && { manifestId }),
    isTestnet: Boolean(currency.isTestnetFor),
    isSendMax: Boolean(transaction.useAllAmount),
    appVersion: APP_VERSION,
  }
}

export function toFailedSignEvent(
  event: TransactionEvent,
  failure: { stage: TransactionStage; error: unknown },
): TransactionEvent {
  const { name, message } = toError(failure.error)
  return {
    ...event,
    stage: failure.stage,
    status: 'failure',
    error: { name, message },
    errorCategory: categoryOf(failure.error),
  }
}

export function toAbandonedSignEvent(
  event: TransactionEvent,
  { operationalOnly }: { operationalOnly: boolean },
): TransactionEvent {
  return { ...event, status: 'abandoned', operationalOnly }
}

type TransactionObserver = (event: TransactionEvent) => void
const observers = new Set<TransactionObserver>()

export function observeTransactions(observer: TransactionObserver): () => void {
  observers.add(observer)
  return () => observers.delete(observer)
}

export function notifyTransactionObservers(event: TransactionEvent): void {
  for (const observer of observers) {
    try {
      observer(event)
    } catch (error) {
      console.warn('transaction observer threw', error)
    }
  }
}

const errorCategories = {
  refused: ['UserRefusedOnDevice', 'UserRefusedAddress', 'UserRefusedAllowManager'],
  device: [
    'CantOpenDevice',
    'DisconnectedDevice',
    'DisconnectedDeviceDuringOperation',
    'LockedDeviceError',
    'TransportError',
    'TransportRaceCondition',
    'TransportStatusError',
    'UnresponsiveDeviceError',
    'WrongDeviceForAccount',
  ],
  network: ['NetworkDown', 'TalisoAPI4xx', 'TalisoAPI5xx', 'ExplorerRateLimitError'],
}
type ErrorCategory = keyof typeof errorCategories | 'other'

function categoryOf(error: unknown): ErrorCategory {
  const categories = Object.keys(errorCategories) as (keyof typeof errorCategories)[]
  return categories.find(category => isErrorNamed(error, ...errorCategories[category])) ?? 'other'
}
