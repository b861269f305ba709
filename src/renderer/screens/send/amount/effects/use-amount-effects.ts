import { dequal } from 'dequal'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AmountEffect } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'

type Inputs = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
  effects: readonly AmountEffect[]
}
type Outcome = Inputs & { error: Error | null }

type Options = {
  account: AccountLike | null | undefined
  parentAccount: Account | null | undefined
  transaction: TransactionCommon | null | undefined
  currency: CryptoCurrency
  updateTransaction: SendTransactionActions['updateTransaction']
}

/**
 * Lets the family complete the transaction after each change. Its own change, with which the bridge
 * prepares the transaction anew, starts it once more at most.
 */
export function useAmountEffects(o: Options): { loading: boolean; error: Error | null } {
  const { account, parentAccount, transaction, currency } = o
  const [outcome, setOutcome] = useState<Outcome>()
  const effects = useMemo(() => sendFeatures.getAmountEffects(currency), [currency])
  const inputs =
    account && transaction && effects.length > 0
      ? { account, parentAccount, transaction, effects }
      : undefined
  const isDone = !inputs || (outcome !== undefined && isSame(outcome, inputs))

  const start = useEffectEvent((signal: AbortSignal) => {
    if (!inputs) return
    const end = (transaction: TransactionCommon, error: Error | null) => {
      if (!signal.aborted) setOutcome({ ...inputs, transaction, error })
    }
    runEffects(inputs, signal).then(
      ({ patched, update }) => {
        end(patched, null)
        if (!signal.aborted && patched !== inputs.transaction) o.updateTransaction(update)
      },
      thrown => end(inputs.transaction, toError(thrown)),
    )
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a run belongs to what it started with
  useEffect(() => {
    if (isDone) return
    const run = new AbortController()
    start(run.signal)
    return () => run.abort()
  }, [isDone, account, parentAccount, transaction, effects])

  return { loading: !isDone, error: (isDone && inputs && outcome?.error) || null }
}

const isSame = (one: Inputs, other: Inputs) =>
  one.account === other.account &&
  one.parentAccount === other.parentAccount &&
  one.effects === other.effects &&
  dequal(one.transaction, other.transaction)

/** One after the other, each on what the ones before it have made of the transaction. */
async function runEffects(inputs: Inputs, signal: AbortSignal) {
  const { account, parentAccount = null, transaction, effects } = inputs
  const bridge = await getAccountBridge(account, parentAccount)
  const patches: Partial<TransactionCommon>[] = []
  const update = (latest: TransactionCommon) =>
    patches.reduce<TransactionCommon>(
      (patched, patch) => bridge.updateTransaction(patched, patch),
      latest,
    )

  for (const effect of effects) {
    if (signal.aborted) break
    const question = { account, parentAccount, transaction: update(transaction), bridge }
    const patch = await effect.run(question)
    if (patch) patches.push(patch)
  }
  return { patched: update(transaction), update }
}
