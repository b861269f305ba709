// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useValidators } from './use-validators.tsx'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const getValidators = vi.fn()
const makeModule = (family: string, fields: object = {}) =>
  ({
    family,
    currencyIds: [family],
    loadLocalApi: async () => ({ getValidators }),
    ...fields,
  }) as unknown as CoinModuleDescriptor
registerCoinModules([
  makeModule('hedera', {
    configDefaults: { config_currency_hedera: { preferredValidator: '0.0.4' } },
  }),
  makeModule('aptos'),
  makeModule('mina'),
])

const open = (currencyId: string) =>
  renderHook(() => useValidators(currencyId), {
    wrapper: ({ children }) => (
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
      </Provider>
    ),
  }).result

async function read(currencyId = 'hedera') {
  const result = open(currencyId)
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  return result.current
}

it('offers every page, and after a failure at least those that came', async () => {
  const first = {
    address: '0.0.3',
    name: 'Harbour',
    commissionRate: '0.05',
    apy: 0.034,
    balance: 7n,
  }
  const greedy = { address: '0.0.9', name: 'All mine', commissionRate: '1' }
  getValidators
    .mockResolvedValueOnce({ items: [first, greedy], next: 'b' })
    .mockRejectedValueOnce(new NetworkDown())
  const some = await read()
  expect(some.validators.map(({ name }) => name)).toEqual(['Harbour'])
  expect(some.validators[0]?.note).toBe('Commission 5% · Yield 3.4%')
  expect(some.error).toBeInstanceOf(NetworkDown)
  // Who has staked with them still sees the name.
  expect([some.nameOf('0.0.9'), some.nameOf('0.0.5')]).toEqual(['All mine', '0.0.5'])
  expect(some.isIdle('0.0.5')).toBe(false)

  cleanup()
  getValidators
    .mockResolvedValueOnce({ items: [first, greedy], next: 'b' })
    .mockResolvedValueOnce({ items: [{ address: '0.0.4', name: 'Nord' }] })
  const all = await read()
  expect(getValidators).toHaveBeenLastCalledWith(expect.anything(), { cursor: 'b' })
  expect(all).toMatchObject({ preferred: '0.0.4', error: undefined })
  expect(all.validators).toHaveLength(2)
  expect(['0.0.3', '0.0.9', '0.0.5'].map(all.isIdle)).toEqual([false, true, true])
})

it('asks again after a failure, and keeps what has come until then', async () => {
  vi.useFakeTimers()
  const [first, second] = [{ address: 'a' }, { address: 'b' }]
  getValidators
    .mockResolvedValueOnce({ items: [first], next: 'b' })
    .mockRejectedValueOnce(new NetworkDown())
    .mockRejectedValueOnce(new NetworkDown())
    .mockResolvedValueOnce({ items: [first, second] })
  const result = open('mina')
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
  const read = () => [result.current.validators.length, result.current.error?.name]
  await wait(0)
  expect(read()).toEqual([1, 'NetworkDown'])
  await wait(2000)
  expect(read()).toEqual([1, 'NetworkDown'])
  await wait(4000)
  expect(read()).toEqual([2, undefined])
})

it('offers those of a network without a configuration', async () => {
  getValidators.mockResolvedValueOnce({ items: [{ address: '0xa', name: 'Harbour' }] })
  const { validators, error } = await read('aptos')
  expect([validators.map(({ name }) => name), error]).toEqual([['Harbour'], undefined])
})
