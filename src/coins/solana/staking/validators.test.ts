import { afterEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { loadSolanaValidators } from './validators.ts'

const entry = (vote_account: string, more: object = {}) => ({
  vote_account,
  active_stake: 1,
  commission: 5,
  total_score: 3,
  name: null,
  ...more,
})

afterEach(() => vi.unstubAllGlobals())

test('the maker comes first; nobody sees validators that keep everything or are away', async () => {
  setEnv('SOLANA_VALIDATORS_APP_BASE_URL', 'http://directory')
  setEnv('SOLANA_VALIDATORS_SUMMARY_BASE_URL', 'http://yields')
  setEnv('SOLANA_TALISO_VALIDATORS', {
    figment: { voteAccount: 'figment' },
    bitwise: { voteAccount: 'bitwise' },
  })
  const list = [
    entry('good'),
    entry('greedy', { commission: 100 }),
    entry('away', { delinquent: true }),
    entry('unknown', { total_score: null }),
    entry('bitwise', { name: 'as listed' }),
  ]
  const answers: Record<string, unknown> = {
    directory: list,
    yields: [{ address: 'good', delegator_apy: 0.07 }],
  }
  vi.stubGlobal('fetch', async (url: string) => {
    const answer = answers[new URL(url).hostname]
    return answer ? Response.json(answer) : new Response('', { status: 404 })
  })
  const load = async () => {
    loadSolanaValidators.reset()
    return (await loadSolanaValidators('solana')).map(({ name, voteAccount, apy }) => [
      name ?? voteAccount,
      apy,
    ])
  }
  const fallbacks = [
    ['Taliso by Figment', 0.078107],
    ['Taliso by Bitwise', 0.07228],
  ]
  expect(await load()).toEqual([...fallbacks, ['good', 0.07]])
  list.push(entry('figment', { name: 'as listed too' }))
  expect(await load()).toEqual([
    ['as listed too', undefined],
    ['as listed', undefined],
    ['good', 0.07],
  ])
  delete answers.directory
  expect(await load()).toEqual(fallbacks)
  answers.directory = list
  expect(await loadSolanaValidators('solana')).toHaveLength(3)
})
