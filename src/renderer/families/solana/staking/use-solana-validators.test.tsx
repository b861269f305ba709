// @vitest-environment jsdom
import { renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { useSolanaValidators } from './use-solana-validators.tsx'

afterEach(() => vi.unstubAllGlobals())

it('asks the directory again after a refusal, which is no empty list', async () => {
  setEnv('SOLANA_VALIDATORS_APP_BASE_URL', 'http://directory')
  setEnv('SOLANA_VALIDATORS_SUMMARY_BASE_URL', 'http://yields')
  const entry = { vote_account: 'harbour', active_stake: 5, commission: 7, total_score: 6 }
  let answer = () => new Response('', { status: 503 })
  vi.stubGlobal('fetch', async () => answer())
  const account = makeTestAccount('own', { currency: getCryptoCurrencyById('solana') })
  const { result } = renderHook(() => useSolanaValidators(account))
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  expect(result.current).toMatchObject({ validators: [], error: { name: 'TalisoAPI5xx' } })
  answer = () => Response.json([entry])
  await waitFor(() => expect(result.current.validators).toMatchObject([{ voteAccount: 'harbour' }]))
  expect(result.current.error).toBeUndefined()
})
