// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { celoFamily } from '#coins/celo/family.ts'
import { hydrateCelo } from '#coins/celo/staking/validator-list.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { describeOperation } from '#renderer/screens/history/drawer/operation-facts.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useValidatorGroups } from './staking/use-validator-groups.tsx'
import { useStakeActions } from './use-stake-actions.ts'

const preload = vi.fn(async (): Promise<unknown> => ({ validatorGroups: [] }))
const currencyBridge = { preload, hydrate: hydrateCelo }
const loadSetup = async () => ({ accountBridge: {}, currencyBridge }) as unknown as CoinSetup
registerCoinModules([{ ...celoFamily, loadSetup }])
const amount = (value: number) => new BigNumber(value)
const account = makeTestAccount('0x1', {
  currency: getCryptoCurrencyById('celo'),
  balance: amount(100),
  spendableBalance: amount(100),
})

it('names the token that paid a fee, which is no part of what was sent', () => {
  const holding = makeTestTokenAccount(account)
  const contractAddress = '0xcebA9300f2b948710d2653dD7B07f33A8B32118C'
  const usdc = { ...holding, token: { ...holding.token, contractAddress } }
  const describe = (feeCurrencyAddress?: string, subAccounts = [usdc]) => {
    const extra = { ...(feeCurrencyAddress && { feeCurrencyAddress }) }
    const costs = { type: 'OUT', value: amount(10), fee: amount(1) } as const
    const operation = makeTestOperation(account.id, { ...costs, extra })
    const mainAccount = { ...account, subAccounts }
    const { fee, sent } = describeOperation({ operation, account: mainAccount, mainAccount }, 1)
    return [fee?.currency, sent?.toNumber()]
  }
  const adapter = '0x2f25deb3848c207fc8e0c34035b3ba7fc157602b'
  expect(describe()).toEqual([account.currency, 9])
  expect(describe(adapter)).toEqual([usdc.token, undefined])
  expect(describe(adapter, [])).toEqual([undefined, undefined])
})

it('asks for the groups again when they did not come', async () => {
  const first = renderHook(() => useValidatorGroups(account))
  await waitFor(() => expect(first.result.current.error).toBeDefined())
  first.unmount()
  preload.mockResolvedValue({ validatorGroups: [{ address: '0x2', name: 'Harbour', votes: '5' }] })
  const { result } = renderHook(() => useValidatorGroups(account))
  await waitFor(() => expect(result.current.groups).toHaveLength(1))
})

const registered = { registrationStatus: true, votes: [], pendingWithdrawals: [] }
it.each([
  ['explains staking first', {}, 'MODAL_CELO_REWARDS_INFO'],
  ['leads to what can be done', { celoResources: registered }, 'MODAL_CELO_MANAGE'],
  [
    'does not register twice',
    { pendingOperations: [makeTestOperation(account.id, { type: 'REGISTER' })] },
    'MODAL_CELO_MANAGE',
  ],
])('%s', (_what, fields, modal) => {
  const store = createStore()
  const { result } = renderHook(() => useStakeActions({ account: { ...account, ...fields } }), {
    wrapper: ({ children }) => (
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
      </Provider>
    ),
  })
  act(() => result.current[0]?.onClick())
  expect(Object.keys(store.getState().modals)).toEqual([modal])
})
