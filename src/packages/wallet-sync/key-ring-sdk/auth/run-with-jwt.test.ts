import { expect, it, vi } from 'vitest'
import { TalisoAPI4xx, TalisoAPI5xx } from '#core/network/network-errors.ts'
import { type JwtPolicy, runWithJwt } from './run-with-jwt.ts'

const refusal = (message: string) => new TalisoAPI4xx(message, { status: 401 })
const broken = new TalisoAPI5xx('JWT is expired', { status: 500 })
const expired = refusal('JWT is expired, use /refresh')
const gone = refusal('JWT is expired')

type Case = {
  policy?: JwtPolicy
  cached?: string
  /** What the job and the refresh fail with, one call after the other. */
  fails?: Error[]
  refreshFails?: Error
  /** The tokens that the job got, and how it ended. */
  jobs: string[]
  end?: string
}

const cases: Record<string, Case> = {
  'the known token': { cached: 'old', jobs: ['old'] },
  'no token yet': { jobs: ['new'] },
  'a new login on demand': { policy: 'no-cache', cached: 'old', jobs: ['new'] },
  'a refresh on demand': { policy: 'refresh', cached: 'old', jobs: ['fresh'] },
  'a refresh without a token': { policy: 'refresh', jobs: ['new'] },
  'an expired token': { cached: 'old', fails: [expired], jobs: ['old', 'fresh'] },
  'a token that is too old': { cached: 'old', fails: [gone], jobs: ['old', 'new'] },
  'a refresh that comes too late': {
    cached: 'old',
    fails: [expired],
    refreshFails: gone,
    jobs: ['old', 'new'],
  },
  'a refused refresh': {
    cached: 'old',
    fails: [expired],
    refreshFails: refusal('Not a member of trustchain'),
    jobs: ['old', 'new'],
  },
  'a broken refresh': {
    cached: 'old',
    fails: [expired],
    refreshFails: broken,
    jobs: ['old'],
    end: 'TalisoAPI5xx',
  },
  'a broken service': { cached: 'old', fails: [broken], jobs: ['old'], end: 'TalisoAPI5xx' },
  'another refusal': { cached: 'old', fails: [refusal('?')], jobs: ['old', 'new'] },
  'a second refusal': {
    cached: 'old',
    fails: [gone, refusal('?')],
    jobs: ['old', 'new'],
    end: 'TalisoAPI4xx',
  },
  'no right': {
    cached: 'old',
    fails: [refusal('JWT contains no permission')],
    jobs: ['old'],
    end: 'TrustchainNotAllowed',
  },
  'a key that has changed': {
    cached: 'old',
    fails: [refusal('path does not match')],
    jobs: ['old'],
    end: 'TrustchainOutdated',
  },
}

it.each(Object.entries(cases))('copes with %s', async (_, one) => {
  const { policy, cached, fails = [], refreshFails, jobs, end } = one
  const asJwt = (accessToken: string) => ({ accessToken, permissions: {} })
  const used: string[] = []
  const refresh = vi.fn(async () => {
    if (refreshFails) throw refreshFails
    return asJwt('fresh')
  })
  const failures = [...fails]
  const result = runWithJwt(
    async ({ accessToken }) => {
      used.push(accessToken)
      const failure = failures.shift()
      if (failure) throw failure
      return 'done'
    },
    cached ? asJwt(cached) : undefined,
    async () => asJwt('new'),
    refresh,
    policy,
  )
  if (end) await expect(result).rejects.toMatchObject({ name: end })
  else expect(await result).toBe('done')
  expect(used).toEqual(jobs)
})
