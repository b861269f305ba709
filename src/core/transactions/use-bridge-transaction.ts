import { useEffect, useMemo, useState } from 'react'
import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { getAccountBridge, getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'

type Start<T> = {
  account?: AccountLike | null
  parentAccount?: Account | null
  transaction?: T | null
}

export type BridgeTransaction<T, S> = Start<T> & {
  status: S
  /** Why the latest transaction could not be checked. It is tried again until that works. */
  bridgeError: Error | null
  /** While the status is still that of an earlier transaction. */
  bridgePending: boolean
  setTransaction(transaction: T): void
  /** The updater gets the latest transaction; it may run more than once. */
  updateTransaction(updater: (transaction: T) => T): void
  /** Another account starts a new transaction; a newer state of the same one keeps it. */
  setAccount(account: AccountLike, parentAccount?: Account | null): void
  /** When the network was asked last what it wants for the transaction. */
  pricedAt: number
  /** Checks once more what has not changed. What is known stays until there is an answer. */
  refresh(signal: AbortSignal): Promise<void>
  /** Asks the network for its fees before the same is signed again. */
  renew(): void
}

/** Milliseconds. Each check of something older asks the network anew. */
export const PRICE_LIFETIME = 60_000

type Draft<T extends TransactionCommon, S extends TransactionStatus> = Start<T> & {
  bridge?: AccountBridge<T, Account, S>
  status: S
  bridgeError: Error | null
  isChecked: boolean
  pricedAt: number
}

/**
 * A transaction that the user is editing. After each change the bridge prepares it and computes its
 * status; an answer that comes too late is dropped. The initialiser runs once.
 */
export function useBridgeTransaction<
  T extends TransactionCommon = TransactionCommon,
  S extends TransactionStatus = TransactionStatus,
>(
  initialBridge: AccountBridge<T, Account, S> | undefined,
  init: () => Start<T>,
): BridgeTransaction<T, S> {
  const [draft, setDraft] = useState<Draft<T, S>>(() => ({
    ...unchecked<S>(),
    bridge: initialBridge,
    ...init(),
  }))
  const { bridge, account, parentAccount, transaction, isChecked, pricedAt } = draft

  useEffect(() => {
    if (isChecked || !account) return
    const update = (changes: Partial<Draft<T, S>>) =>
      setDraft(latest => withAnswer(latest, { account, transaction }, changes))
    const start = () => {
      tryPausedServices()
      return check({ bridge, account, parentAccount, transaction, pricedAt })
    }
    const fail = (thrown: unknown) => update(failed<S>(toReadingError(thrown)))
    const checking = askUntilAnswered(start, fail).subscribe(update)
    return () => checking.unsubscribe()
  }, [bridge, account, parentAccount, transaction, isChecked, pricedAt])

  const actions = useMemo(() => {
    const change = (findNext: (transaction: T | null | undefined) => T | null | undefined) =>
      setDraft(latest => {
        const next = findNext(latest.transaction)
        return next === latest.transaction ? latest : withChanges(latest, { transaction: next })
      })
    return {
      setTransaction: (next: T) => change(() => next),
      updateTransaction: (updater: (transaction: T) => T) =>
        change(transaction => transaction && updater(transaction)),
      setAccount: (next: AccountLike, parent?: Account | null) =>
        setDraft(latest => withAccount(latest, next, parent)),
      renew: () => setDraft(latest => ({ ...withChanges(latest, {}), pricedAt: 0 })),
    }
  }, [])

  async function refresh(signal: AbortSignal): Promise<void> {
    if (!isChecked || !account) return
    try {
      const changes = await check({ bridge, account, parentAccount, transaction, pricedAt })
      if (!signal.aborted) setDraft(latest => withAnswer(latest, draft, changes))
    } catch (error) {
      log('bridge-transaction', 'the fees of now are not known', error)
    }
  }

  const { status, bridgeError } = draft
  const bridgePending = !!account && !isChecked && !bridgeError
  const state = { account, parentAccount, transaction, status, bridgeError, bridgePending }
  return { ...state, pricedAt, ...actions, refresh }
}

type Question<T extends TransactionCommon, S extends TransactionStatus> = {
  bridge?: AccountBridge<T, Account, S>
  account: AccountLike
  parentAccount?: Account | null
  transaction?: T | null
  pricedAt: number
}

/** One step towards a checked transaction: a missing one is started first. */
async function check<T extends TransactionCommon, S extends TransactionStatus>({
  account,
  parentAccount,
  transaction,
  pricedAt,
  ...question
}: Question<T, S>): Promise<Partial<Draft<T, S>>> {
  const bridge = question.bridge ?? (await getAccountBridge<T, Account, S>(account, parentAccount))
  const mainAccount = getMainAccount(account, parentAccount)
  if (!transaction) return { bridge, transaction: startTransaction(bridge, mainAccount, account) }
  const now = Date.now()
  // The clock may have been set back.
  const isOld = Math.abs(now - pricedAt) >= PRICE_LIFETIME
  const prepared = await bridge.prepareTransaction(
    mainAccount,
    isOld ? bridge.withoutNetworkFees(transaction) : transaction,
  )
  const status = await bridge.getTransactionStatus(mainAccount, prepared)
  const answer = { bridge, transaction: prepared, status, bridgeError: null, isChecked: true }
  return { ...answer, pricedAt: isOld ? now : pricedAt }
}

function startTransaction<T extends TransactionCommon>(
  bridge: AccountBridge<T>,
  mainAccount: Account,
  account: AccountLike,
): T {
  const transaction = bridge.createTransaction(mainAccount)
  if (!hasTokenAccountType(account)) return transaction
  return bridge.updateTransaction(transaction, { subAccountId: account.id } as Partial<T>)
}

/** A newer change may already wait to be drawn: the answer belongs to what was asked about. */
function withAnswer<T extends TransactionCommon, S extends TransactionStatus>(
  draft: Draft<T, S>,
  asked: Start<T>,
  answer: Partial<Draft<T, S>>,
): Draft<T, S> {
  const isCurrent = draft.account === asked.account && draft.transaction === asked.transaction
  return isCurrent ? { ...draft, ...answer } : draft
}

function withAccount<T extends TransactionCommon, S extends TransactionStatus>(
  draft: Draft<T, S>,
  account: AccountLike,
  parentAccount?: Account | null,
): Draft<T, S> {
  if (draft.account?.id === account.id) return withChanges(draft, { account, parentAccount })
  const isSameFamily =
    !!draft.account &&
    getFamilyOfAccount(draft.account, draft.parentAccount) ===
      getFamilyOfAccount(account, parentAccount)
  const bridge = isSameFamily ? draft.bridge : undefined
  return { ...unchecked<S>(), bridge, account, parentAccount }
}

/** The status stays until there is a newer one; an error belongs to what could not be checked. */
function withChanges<T extends TransactionCommon, S extends TransactionStatus>(
  draft: Draft<T, S>,
  changes: Start<T>,
): Draft<T, S> {
  const status = draft.bridgeError ? unchecked<S>().status : draft.status
  return { ...draft, ...changes, status, bridgeError: null, isChecked: false }
}

const nothing = new BigNumber(0)

function unchecked<S extends TransactionStatus>() {
  const status = {
    errors: {},
    warnings: {},
    estimatedFees: nothing,
    amount: nothing,
    totalSpent: nothing,
  }
  return { status: status as unknown as S, bridgeError: null, isChecked: false, pricedAt: 0 }
}

/** Screens go on when a status has no errors: what nobody could check must have one. */
function failed<S extends TransactionStatus>(bridgeError: Error) {
  const { status } = unchecked<S>()
  return { status: { ...status, errors: { transaction: bridgeError } }, bridgeError }
}
