import { useCallback } from 'react'
import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { withMinimumDuration } from '#core/async/retry.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BroadcastRequest } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { BroadcastConfig, BroadcastSource, SignedOperation } from '#core/model/sign-events.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

/** Long enough for the screen to say what is going on. */
const MINIMUM_DURATION = 3000

export type BroadcastOutcome = {
  status: 'success' | 'failure'
  appVersion: string
  source?: BroadcastSource
  currencyId: string
  family: string
  isTestnet: boolean
  isSendMax: boolean
  tokenId?: string
  error?: Error
}

export type BroadcastOptions = {
  account: AccountLike | null | undefined
  parentAccount?: Account | null
  broadcastConfig?: BroadcastConfig
  transaction?: Pick<TransactionCommon, 'useAllAmount'> | null
  alongside?: BroadcastRequest['alongside']
  logger?(outcome: BroadcastOutcome): void
}

/** `broadcast`, as a function that stays the same while the options do. */
export function useBroadcast(
  options: BroadcastOptions,
): (signedOperation: SignedOperation) => Promise<Operation> {
  const { account, parentAccount, broadcastConfig, transaction, alongside, logger } = options
  return useCallback(
    signedOperation =>
      broadcast(signedOperation, {
        ...{ account, parentAccount, broadcastConfig, transaction, alongside, logger },
      }),
    [account, parentAccount, broadcastConfig, transaction, alongside, logger],
  )
}

/**
 * Sends a signed transaction to its chain and gives the operation that is now pending. The account has it
 * already, from before it was sent.
 */
export async function broadcast(
  signedOperation: SignedOperation,
  { account, parentAccount, broadcastConfig, transaction, alongside, logger }: BroadcastOptions,
): Promise<Operation> {
  if (!account) throw new Error('account not present')
  if (getEnv('DISABLE_TRANSACTION_BROADCAST')) return signedOperation.operation

  const mainAccount = getMainAccount(account, parentAccount)
  const { currency } = mainAccount
  const facts = {
    appVersion: APP_VERSION,
    source: broadcastConfig?.source,
    currencyId: currency.id,
    family: currency.family,
    isTestnet: !!currency.isTestnetFor,
    isSendMax: !!transaction?.useAllAmount,
    ...(hasTokenAccountType(account) && { tokenId: account.token.id }),
  }
  const report = (outcome: Pick<BroadcastOutcome, 'status' | 'error'>) => {
    try {
      logger?.({ ...outcome, ...facts })
    } catch (error) {
      // What has been sent is sent: the caller must not hear of a failure.
      console.warn('broadcast logger threw', error)
    }
  }
  const send = async () => {
    const bridge = await getAccountBridge(account, parentAccount)
    return bridge.broadcast({ account: mainAccount, signedOperation, broadcastConfig, alongside })
  }
  try {
    const operation = await withMinimumDuration(send(), MINIMUM_DURATION)
    log('transaction-summary', 'broadcast', operation)
    report({ status: 'success' })
    return operation
  } catch (thrown) {
    report({ status: 'failure', error: toError(thrown) })
    throw thrown
  }
}
