import { listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks, GenericTransaction } from '#core/model/coin-api.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { ChainModule } from './chain-module.ts'
import { getModeRule } from './mode-rules.ts'

// Stakes and rewards are those of the last sync. What is done with them by then still counts as open.

type Hooks = Pick<ChainModule, 'hooks'>

/**
 * Whether the same is on its way already, for what can be done only once: a reward is claimed, a stake is
 * taken back. The chain would keep the fee and do nothing, or refuse what was signed.
 */
export function isUnderWay(
  { hooks }: Hooks,
  account: Account,
  transaction: GenericTransaction,
): boolean {
  const kind = findKind(hooks, transaction)
  if (!kind) return false
  const aims = listAims(transaction)
  return listSent(account).some(
    sent =>
      findKind(hooks, sent) === kind &&
      aims.every(([name, aim]) => JSON.stringify(sent[name]) === JSON.stringify(aim)),
  )
}

/** For what is under way. Nobody was asked what it would cost. */
export function refuseRepetition(): TransactionStatus {
  const nothing = new BigNumber(0)
  return {
    errors: { amount: new PreviousTransactionPending() },
    warnings: {},
    estimatedFees: nothing,
    amount: nothing,
    totalSpent: nothing,
  }
}

/** Whether the transaction may need a stake that is on its way. */
export function isStakeAwaited(
  { hooks }: Hooks,
  account: Account,
  transaction: GenericTransaction,
): boolean {
  if (!findKind(hooks, transaction)) return false
  return listSent(account).some(({ mode }) => {
    const [type, amountUse] = getModeRule(hooks, mode)
    return amountUse === 'spent' && type !== 'OUT'
  })
}

type Sent = Record<string, unknown> & { mode?: string }

const listSent = (account: Account): Sent[] =>
  listUncounted(account).flatMap(({ transactionRaw }) => transactionRaw ?? [])

/** What excludes another of its kind. Payments and stakes add up, and have none. */
function findKind(hooks: GenericBridgeHooks, { mode }: { mode?: string }): string | undefined {
  if (mode && hooks.modesDoneOnce?.includes(mode)) return mode
  const [type, amountUse] = getModeRule(hooks, mode)
  if (amountUse === 'spent' || type === 'NONE') return undefined
  return amountUse === 'kept' && type !== 'REWARD' ? amountUse : type
}

/** A stake can go only once, wherever it goes. */
const others = ['mode', 'dstValAddress', 'feesStrategy']

/** What the transaction is about: a validator, a stake, a token. Its amounts say nothing of that. */
const listAims = (transaction: GenericTransaction): [name: string, aim: unknown][] =>
  Object.entries(transaction).filter(
    ([name, value]) =>
      name === 'familySpecificData' ||
      Array.isArray(value) ||
      (typeof value === 'string' && !others.includes(name)),
  )
