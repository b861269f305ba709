import { useEffect, useMemo, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { SendMemo } from '../../flow/flow-types.ts'
import { withRecipient } from '../../flow/root/recipient-of-transaction.ts'
import { TYPING_PAUSE } from '../search/address-check.ts'

type Question = {
  recipient: string
  account: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  /** Without one, a fresh one is checked. */
  transaction?: TransactionCommon | null | undefined
  memo?: SendMemo | undefined
  enabled?: boolean
  debounceMs?: number
}

export type BridgeValidationState = {
  errors: { recipient?: Error; sender?: Error }
  warnings: Record<string, Error>
  isLoading: boolean
  /** Of the last completed check. */
  status: TransactionStatus | null
}

type Answer = { question: Check; status: TransactionStatus | null }

/** Milliseconds that the chain has to answer before the user may go on: it is asked for the amount, too. */
const PATIENCE = 5000

/** Asks the chain whether this very transaction can go to the recipient. */
export function useBridgeRecipientValidation({
  recipient,
  account,
  parentAccount,
  transaction,
  memo,
  enabled = true,
  debounceMs = TYPING_PAUSE,
}: Question): BridgeValidationState {
  const [answer, setAnswer] = useState<Answer>()
  const { value: memoValue, type: memoType } = memo ?? {}
  const question = useMemo(() => {
    if (!enabled || !recipient || !account) return null
    const memo = memoValue === undefined ? undefined : { value: memoValue, type: memoType }
    return { recipient, account, parentAccount, transaction, memo }
  }, [enabled, recipient, account, parentAccount, transaction, memoValue, memoType])

  useEffect(() => {
    if (!question) return
    const checking = new AbortController()
    const { signal } = checking
    const settle = (status: TransactionStatus | null) => {
      if (!signal.aborted) setAnswer({ question, status })
    }
    /** What was found before a sync stays. */
    const goOnWithout = () => {
      if (signal.aborted) return
      setAnswer(latest =>
        latest && isSameChoice(latest.question, question) ? latest : { question, status: null },
      )
    }
    const timer = setTimeout(() => {
      checkRecipient(question, signal).then(settle, error => {
        if (!signal.aborted) console.error('Bridge recipient validation failed:', error)
        goOnWithout()
      })
    }, debounceMs)
    const patience = setTimeout(goOnWithout, debounceMs + PATIENCE)
    return () => {
      clearTimeout(timer)
      clearTimeout(patience)
      checking.abort()
    }
  }, [question, debounceMs])

  // Another memo keeps what is known of the recipient; another recipient keeps nothing.
  const status = question && answer?.question.recipient === recipient ? answer.status : null
  const { errors, warnings } = status ?? { errors: {}, warnings: {} }
  return {
    errors: pick(errors, ['recipient', 'sender']),
    warnings: Object.fromEntries(Object.entries(warnings).filter(([, warning]) => warning)),
    isLoading: question !== null && !(answer && isSameChoice(answer.question, question)),
    status,
  }
}

type Check = Pick<Question, 'parentAccount' | 'transaction' | 'memo'> & {
  recipient: string
  account: AccountLike
}

/**
 * A sync and the fees of the day change the account and the transaction, too. What was found holds until
 * that is checked: a button that was ready would take no clicks meanwhile.
 */
function isSameChoice(a: Check, b: Check): boolean {
  return (
    a.recipient === b.recipient &&
    a.account.id === b.account.id &&
    a.memo?.value === b.memo?.value &&
    a.memo?.type === b.memo?.type
  )
}

async function checkRecipient(
  { recipient, account, parentAccount, transaction, memo }: Check,
  signal: AbortSignal,
): Promise<TransactionStatus | null> {
  const mainAccount = getMainAccount(account, parentAccount)
  const bridge = await getAccountBridge(account, parentAccount)
  const draft = transaction ?? bridge.createTransaction(mainAccount)
  const addressed = withRecipient(bridge, draft, { address: recipient, memo })
  const prepared = await bridge.prepareTransaction(mainAccount, addressed)
  return signal.aborted ? null : bridge.getTransactionStatus(mainAccount, prepared)
}

function pick(errors: Record<string, Error>, keys: string[]): Record<string, Error> {
  return Object.fromEntries(Object.entries(errors).filter(([key, e]) => e && keys.includes(key)))
}
