import { useEffect, useState } from 'react'
import { intentFromTransaction } from '#core/generic-bridge/transaction-intent.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { Intent } from '#core/model/coin-api.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

type Answer = { transaction: TransactionCommon; intent: Intent | null }

/** What the transaction asks of its chain; null while there is nothing to ask, or no answer yet. */
export function useTransactionIntent(
  mainAccount: Account | undefined,
  transaction: TransactionCommon | null | undefined,
): { intent: Intent | null; intentFailed: boolean } {
  const [answer, setAnswer] = useState<Answer>()
  const asked = transaction && isComplete(transaction) ? transaction : undefined

  useEffect(() => {
    if (!mainAccount || !asked) return
    let isStale = false
    const answerWith = (intent: Intent | null) => {
      if (isStale) return
      setAnswer(latest => ({
        transaction: asked,
        // The same question keeps its object, and so its price.
        intent: latest?.intent && intent && isSame(latest.intent, intent) ? latest.intent : intent,
      }))
    }
    intentFromTransaction(mainAccount, asked).then(answerWith, error => {
      log('sponsored-send', 'no intent for the transaction', error)
      answerWith(null)
    })
    return () => {
      isStale = true
    }
  }, [mainAccount, asked])

  const current = asked && answer?.transaction === asked ? answer : undefined
  return { intent: current?.intent ?? null, intentFailed: current?.intent === null }
}

function isComplete({ recipient, useAllAmount, amount }: TransactionCommon): boolean {
  return recipient !== '' && (!!useAllAmount || amount.gt(0))
}

function isSame(one: Intent, other: Intent): boolean {
  return toText(one) === toText(other)
}

function toText(intent: Intent): string {
  return JSON.stringify(intent, (_key, value) => (typeof value === 'bigint' ? `${value}n` : value))
}
