import fc from 'fast-check'
import { Subject } from 'rxjs'
import { expect, it } from 'vitest'
import {
  SET_SKIP_UNDER_PRIORITY,
  SYNC_ALL_ACCOUNTS,
  SYNC_ONE_ACCOUNT,
  SYNC_SOME_ACCOUNTS,
  SyncQueue,
} from './sync-queue.ts'

const CONCURRENCY = 2
const IDS = ['a', 'b', 'c', 'd', 'e']
const reason = 'test'

function setUp() {
  const accounts = new Set(IDS)
  const jobs = new Map<string, Subject<void>>()
  const started: string[] = []
  const queue = new SyncQueue({
    concurrency: CONCURRENCY,
    listAccountIds: () => [...accounts],
    sync(id) {
      expect(jobs.get(id)?.observed, `${id} already syncs`).not.toBe(true)
      started.push(id)
      const job = new Subject<void>()
      jobs.set(id, job)
      return job
    },
  })
  return { queue, accounts, jobs, started }
}

type Wish = { id: string; priority: number; order: number }

/** The same rules in the plainest way: one list, sorted anew whenever something may start. */
class NaiveQueue {
  wishes: Wish[] = []
  running: string[] = []
  failed: string[] = []
  started: string[] = []
  held = -1
  count = 0

  request(ids: string[], priority: number) {
    for (const id of ids) {
      const known = this.wishes.find(wish => wish.id === id)
      if (known) known.priority = Math.max(known.priority, priority)
      else this.wishes.push({ id, priority, order: this.count++ })
    }
    this.fill()
  }

  end(id: string, isFailure: boolean) {
    this.running = this.running.filter(other => other !== id)
    this.failed = this.failed.filter(other => other !== id)
    if (isFailure) this.failed.push(id)
    this.fill()
  }

  remove(id: string) {
    this.wishes = this.wishes.filter(wish => wish.id !== id)
    this.end(id, false)
  }

  hold(priority: number) {
    this.held = priority
    this.fill()
  }

  fill() {
    const next = this.wishes
      .filter(({ id, priority }) => priority >= this.held && !this.running.includes(id))
      .sort((one, other) => other.priority - one.priority || one.order - other.order)[0]
    if (!next || this.running.length === CONCURRENCY) return
    this.wishes = this.wishes.filter(wish => wish !== next)
    this.running.push(next.id)
    this.started.push(next.id)
    this.fill()
  }

  listPending() {
    const due = this.wishes.filter(({ priority }) => priority >= this.held).map(({ id }) => id)
    return IDS.filter(id => due.includes(id) || this.running.includes(id))
  }
}

const priority = fc.integer({ min: -1, max: 3 })
const step = fc.oneof(
  fc.record({ do: fc.constant('request' as const), ids: fc.subarray(IDS), priority }),
  fc.record({ do: fc.constant('hold' as const), priority }),
  fc.record({ do: fc.constantFrom('finish' as const, 'fail' as const), pick: fc.nat() }),
  fc.record({ do: fc.constant('remove' as const), id: fc.constantFrom(...IDS) }),
)

it('starts what a naive queue starts, in the same order', () => {
  fc.assert(
    fc.property(fc.array(step, { maxLength: 60 }), steps => {
      const { queue, accounts, jobs, started } = setUp()
      const naive = new NaiveQueue()
      queue.start()
      for (const one of steps) {
        if (one.do === 'request') {
          naive.request(one.ids, one.priority)
          queue.dispatch({
            type: SYNC_SOME_ACCOUNTS,
            accountIds: one.ids,
            priority: one.priority,
            reason,
          })
        } else if (one.do === 'hold') {
          naive.hold(one.priority)
          queue.dispatch({ type: SET_SKIP_UNDER_PRIORITY, priority: one.priority })
        } else if (one.do === 'remove') {
          naive.remove(one.id)
          accounts.delete(one.id)
          queue.dropRemovedAccounts()
          accounts.add(one.id)
        } else {
          const id = naive.running[one.pick % naive.running.length]
          if (!id) continue
          naive.end(id, one.do === 'fail')
          if (one.do === 'fail') jobs.get(id)?.error(new Error('no'))
          else jobs.get(id)?.complete()
        }
        expect(started).toEqual(naive.started)
        expect(IDS.filter(id => jobs.get(id)?.observed)).toEqual(naive.running.toSorted())
        expect(IDS.filter(id => queue.isPending(id))).toEqual(naive.listPending())
        expect(IDS.filter(id => queue.getError(id))).toEqual(naive.failed.toSorted())
      }
    }),
  )
})

it('syncs an account again when it is asked to while the account syncs', () => {
  const { queue, jobs, started } = setUp()
  queue.start()
  queue.dispatch({ type: SYNC_ONE_ACCOUNT, accountId: 'a', priority: 1, reason })
  queue.dispatch({ type: SYNC_ONE_ACCOUNT, accountId: 'a', priority: 10, reason })
  expect(started).toEqual(['a'])
  jobs.get('a')?.complete()
  expect(started).toEqual(['a', 'a'])
})

it('keeps requests from before its start and across a stop', () => {
  const { queue, jobs, started } = setUp()
  queue.dispatch({ type: SYNC_ALL_ACCOUNTS, priority: 5, reason })
  expect([started, queue.isAnyPending()]).toEqual([[], true])
  queue.start()
  expect(started).toEqual(['a', 'b'])
  queue.stop()
  expect([...jobs.values()].some(job => job.observed)).toBe(false)
  queue.start()
  expect(started).toEqual(['a', 'b', 'c', 'd'])
})
