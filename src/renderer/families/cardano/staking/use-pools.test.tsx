// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { cardanoFamily } from '#coins/cardano/family.ts'
import { type CardanoPool, getPools } from '#coins/cardano/node/indexer.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { supplyHost } from '#design/host/host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { usePools } from './use-pools.ts'

vi.mock('#coins/cardano/node/indexer.ts')
registerCoinModules([cardanoFamily])
supplyHost({ useDisplayLocale: () => 'en' })
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('comes to the end of the list, also when a page fails', async () => {
  const page = (poolId: string, isLast: boolean) => {
    const pool = { poolId, margin: 0.02, liveStake: '5' } as unknown as CardanoPool
    return { pools: [pool], isLast }
  }
  vi.mocked(getPools)
    .mockResolvedValueOnce(page('first', false))
    .mockRejectedValueOnce(new NetworkDown())
    .mockResolvedValueOnce(page('second', true))
  const account = makeTestAccount('addr', { currency: getCryptoCurrencyById('cardano') })
  const { result } = renderHook(() => usePools(account), {
    wrapper: ({ children }) => <I18nextProvider i18n={i18n}>{children}</I18nextProvider>,
  })
  const read = () => [result.current.validators.map(({ address }) => address), result.current.error]
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
  await wait(0)
  act(() => result.current.onEnd?.())
  await wait(0)
  expect(read()).toEqual([['first'], expect.any(NetworkDown)])
  await wait(2000)
  expect(read()).toEqual([['first', 'second'], undefined])
  expect(result.current.onEnd).toBeUndefined()
})
