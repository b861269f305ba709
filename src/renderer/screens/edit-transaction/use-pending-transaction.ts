import { useEffect, useState } from 'react'
import { defer, retry, tap } from 'rxjs'
import { useInterval } from '#core/async/use-interval.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import type { EditFlow, EditPermissions } from './edit-flow.ts'

type Pending = {
  bridge: AccountBridge
  mainAccount: Account
  hash: string
  transactionToUpdate: TransactionCommon
}

/** What can be done about it, as long as it waits. */
export function usePendingTransaction(
  pending: Pending,
): Pick<EditFlow, 'permissions' | 'transactionHasBeenValidated'> {
  const { bridge, mainAccount, hash, transactionToUpdate } = pending
  const [permissions, setPermissions] = useState<EditPermissions>()
  useEffect(() => {
    const finding = defer(() => findPermissions({ bridge, mainAccount, hash, transactionToUpdate }))
      .pipe(
        tap({ error: error => log('edit-transaction', `nobody can tell about ${hash}`, error) }),
        retry({ delay: PAUSE }),
      )
      .subscribe(setPermissions)
    return () => finding.unsubscribe()
  }, [bridge, mainAccount, hash, transactionToUpdate])
  return { permissions, transactionHasBeenValidated: useIsConfirmed(pending) }
}

async function findPermissions(pending: Pending): Promise<EditPermissions> {
  const { bridge, mainAccount, hash, transactionToUpdate: transaction } = pending
  tryPausedServices()
  const [haveFundToSpeedup, haveFundToCancel] = await Promise.all([
    bridge.hasMinimumFundsToSpeedUp({ mainAccount, transaction }),
    bridge.hasMinimumFundsToCancel({ mainAccount, transaction }),
  ])
  const isOldestEditableOperation = isOldestEditable(bridge, mainAccount, hash)
  return { haveFundToSpeedup, haveFundToCancel, isOldestEditableOperation }
}

/** Chains whose transactions have numbers confirm them in that order. */
function isOldestEditable(bridge: AccountBridge, account: Account, hash: string): boolean {
  const waiting = account.pendingOperations.filter(operation =>
    bridge.isEditableOperation(account, operation),
  )
  const number = waiting.find(operation => operation.hash === hash)?.transactionSequenceNumber
  return !number || !waiting.some(operation => operation.transactionSequenceNumber?.lt(number))
}

/** Milliseconds. Syncs rest while the dialog is open. */
const PAUSE = 10_000

function useIsConfirmed({ bridge, mainAccount: { currency }, hash }: Pending): boolean {
  const [isConfirmed, setConfirmed] = useState(false)
  async function ask() {
    tryPausedServices()
    try {
      if (await bridge.isTransactionConfirmed({ currency, hash })) setConfirmed(true)
    } catch (error) {
      log('edit-transaction', `nobody knows whether ${hash} is confirmed`, error)
    }
  }
  useInterval(ask, isConfirmed ? null : PAUSE)
  return isConfirmed
}
