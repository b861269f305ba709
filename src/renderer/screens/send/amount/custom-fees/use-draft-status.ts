import { useEffect, useState } from 'react'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'

type Draft = {
  bridge: AccountBridge
  mainAccount: Account
  transaction: TransactionCommon
  /** Of the transaction that the draft began with. */
  status: TransactionStatus
}

/** What the bridge says of a transaction that is not the flow's yet. */
export function useDraftStatus({ bridge, mainAccount, transaction, status }: Draft) {
  const [answer, setAnswer] = useState<{ to: TransactionCommon; status: TransactionStatus }>()

  useEffect(() => {
    let isStale = false
    const answerWith = (status: TransactionStatus) => {
      if (!isStale) setAnswer({ to: transaction, status })
    }
    bridge
      .prepareTransaction(mainAccount, transaction)
      .then(prepared => bridge.getTransactionStatus(mainAccount, prepared))
      .then(answerWith, error => {
        // The flow asks again, and tells the user when it gets no answer either.
        log('send', 'the draft of a fee cannot be checked', error)
        answerWith(status)
      })
    return () => {
      isStale = true
    }
  }, [bridge, mainAccount, transaction, status])

  return { status: answer?.status ?? status, isPending: answer?.to !== transaction }
}
