import type { Observable, Subscription } from 'rxjs'
import { toReadingError } from '#core/network/network-errors.ts'

export const SYNC_ALL_ACCOUNTS = 'SYNC_ALL_ACCOUNTS'
export const SYNC_SOME_ACCOUNTS = 'SYNC_SOME_ACCOUNTS'
export const SYNC_ONE_ACCOUNT = 'SYNC_ONE_ACCOUNT'
export const SET_SKIP_UNDER_PRIORITY = 'SET_SKIP_UNDER_PRIORITY'

type Wish = { priority: number; reason: string }

export type SyncAction =
  | (Wish & { type: typeof SYNC_ALL_ACCOUNTS })
  | (Wish & { type: typeof SYNC_SOME_ACCOUNTS; accountIds: string[] })
  | (Wish & { type: typeof SYNC_ONE_ACCOUNT; accountId: string })
  | { type: typeof SET_SKIP_UNDER_PRIORITY; priority: number }

export type SyncQueueHost = {
  /** In the order in which accounts of equal priority are synced. */
  listAccountIds(): string[]
  /** Completes when the account is synced; unsubscribing stops the work. */
  sync(accountId: string, reason: string): Observable<unknown>
  /** How many accounts may sync at once. */
  concurrency: number
}

type Job = { wish: Wish; subscription?: Subscription }

/**
 * Syncs an account once at a time, and few accounts at once. A request asks for data newer than
 * itself: when it comes while its account syncs, the account syncs again. A request below the
 * priority that screens hold waits until they let go.
 */
export class SyncQueue {
  // In the order of arrival: a Map keeps the place of a key that is set again.
  readonly #waiting = new Map<string, Wish>()
  readonly #running = new Map<string, Job>()
  readonly #errors = new Map<string, Error>()
  readonly #listeners = new Set<() => void>()
  readonly #host: SyncQueueHost
  #isStarted = false
  #skipUnder = -1

  constructor(host: SyncQueueHost) {
    this.#host = host
  }

  readonly dispatch = (action: SyncAction): void => {
    switch (action.type) {
      case SYNC_ALL_ACCOUNTS:
        this.#enqueue(this.#host.listAccountIds(), action)
        break
      case SYNC_SOME_ACCOUNTS:
        this.#enqueue(action.accountIds, action)
        break
      case SYNC_ONE_ACCOUNT:
        this.#enqueue([action.accountId], action)
        break
      case SET_SKIP_UNDER_PRIORITY:
        this.#skipUnder = action.priority
    }
    this.#advance()
  }

  /** Requests wait for the start. What runs at the stop waits for the next one. */
  start(): void {
    this.#isStarted = true
    this.#advance()
  }

  stop(): void {
    this.#isStarted = false
    for (const [id, { wish }] of [...this.#running]) {
      this.#cancel(id)
      this.#enqueue([id], wish)
    }
  }

  dropRemovedAccounts(): void {
    const existing = new Set(this.#host.listAccountIds())
    const known = [this.#running, this.#waiting, this.#errors].flatMap(ids => [...ids.keys()])
    const removed = known.filter(id => !existing.has(id))
    if (removed.length === 0) return
    for (const id of removed) {
      this.#cancel(id)
      this.#waiting.delete(id)
      this.#errors.delete(id)
    }
    this.#advance()
  }

  isPending(accountId: string): boolean {
    return this.#running.has(accountId) || this.#mayRun(this.#waiting.get(accountId))
  }

  isAnyPending(): boolean {
    return this.#running.size > 0 || [...this.#waiting.values()].some(wish => this.#mayRun(wish))
  }

  /** Why the latest sync of the account failed. It holds until another one has succeeded. */
  getError(accountId: string): Error | null {
    return this.#errors.get(accountId) ?? null
  }

  hasErrors(): boolean {
    return this.#errors.size > 0
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  #enqueue(accountIds: string[], { priority, reason }: Wish): void {
    for (const id of accountIds) {
      const known = this.#waiting.get(id)
      if (!known || known.priority < priority) this.#waiting.set(id, { priority, reason })
    }
  }

  #advance(): void {
    while (this.#isStarted && this.#running.size < this.#host.concurrency) {
      const next = this.#findNext()
      if (!next) break
      this.#run(...next)
    }
    for (const listener of this.#listeners) listener()
  }

  #findNext(): [accountId: string, wish: Wish] | undefined {
    let next: [string, Wish] | undefined
    for (const [id, wish] of this.#waiting) {
      if (!this.#mayRun(wish) || this.#running.has(id)) continue
      if (!next || wish.priority > next[1].priority) next = [id, wish]
    }
    return next
  }

  #mayRun(wish: Wish | undefined): boolean {
    return wish !== undefined && wish.priority >= this.#skipUnder
  }

  #run(id: string, wish: Wish): void {
    const job: Job = { wish }
    this.#waiting.delete(id)
    this.#running.set(id, job)
    const end = () => {
      this.#running.delete(id)
      this.#advance()
    }
    job.subscription = this.#host.sync(id, wish.reason).subscribe({
      complete: () => {
        this.#errors.delete(id)
        end()
      },
      error: thrown => {
        this.#errors.set(id, toReadingError(thrown))
        end()
      },
    })
  }

  #cancel(id: string): void {
    this.#running.get(id)?.subscription?.unsubscribe()
    this.#running.delete(id)
  }
}
