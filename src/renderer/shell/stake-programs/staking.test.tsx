// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type EmbeddedApps, EmbeddedAppsContext } from './embedded-apps.ts'
import { type StakeNavigationOptions, useStakeNavigation } from './use-stake-navigation.ts'

registerCoinModules([
  {
    family: 'tezos',
    currencyIds: ['tezos'],
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
afterEach(cleanup)

const apps: EmbeddedApps = {
  findManifest: id =>
    id === 'lido'
      ? { id, name: 'Lido', dapp: { networks: [{ currency: 'ethereum', chainID: 1 }] } }
      : id === 'earn-stg'
        ? { id, name: 'Earn' }
        : undefined,
  isDappManifest: ({ dapp }) => !!dapp,
  buildAppUrlWithParams: ({ id }, params) => `https://${id}.test/?${new URLSearchParams(params)}`,
  toWalletApiAccount: (_state, { id }) => ({ id: `api:${id.length}` }),
}

function stake(account: AccountLike, parent?: Account, options?: StakeNavigationOptions) {
  const store = createStore()
  const params = {
    list: ['tezos', 'polkadot'],
    redirects: {
      ethereum: { platform: 'earn-stg', queryParams: { theme: 'dark' } },
      [testToken.id]: { platform: 'lido' },
      solana: { platform: 'unknown' },
    },
  }
  store.dispatch(setOverride({ key: 'stakePrograms', value: { enabled: true, params } }))
  const { result } = renderHook(() => ({ ...useStakeNavigation(), location: useLocation() }), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <Provider store={store}>
        <EmbeddedAppsContext value={apps}>
          <MemoryRouter>{children}</MemoryRouter>
        </EmbeddedAppsContext>
      </Provider>
    ),
  })
  const outcome: { outcome?: string; provider?: string } = {}
  act(() => {
    Object.assign(outcome, result.current.navigateToStakeForAccount(account, parent, options))
  })
  const { pathname, state } = result.current.location
  const modals = Object.keys(store.getState().modals)
  return { ...outcome, pathname, state, modals }
}

const spendableBalance = new BigNumber(5)
const account = makeTestAccount('0x1', { spendableBalance })
const token = makeTestTokenAccount(account, { spendableBalance })
const holding = (currencyId: string, spendableBalance = new BigNumber(5)) =>
  makeTestAccount('x', { currency: getCryptoCurrencyById(currencyId), spendableBalance })

it('opens the app that stakes the currency', () => {
  expect(stake(account)).toMatchObject({
    outcome: 'platform_earn',
    provider: 'earn-stg',
    pathname: '/earn',
    state: { theme: 'dark', name: 'Earn', returnTo: getAccountUrl(account.id) },
  })
  const { pathname, state } = stake(token, account)
  expect(pathname).toBe('/platform/lido')
  expect(state.accountId).toBe(account.id)
  const { searchParams } = new URL(state.customDappUrl)
  expect(searchParams.get('asset_id')).toBe(`1_${testToken.contractAddress}`)
})

it.each([
  ['nothing to stake', holding('tezos', new BigNumber(0)), 'no_funds', 'MODAL_NO_FUNDS_STAKE'],
  ['a currency that the wallet stakes', holding('tezos'), 'native_stake', 'MODAL_START_STAKE'],
  ['an app that is not there', holding('solana'), 'earn_deposit_fallback', undefined],
  ['a family that is not there', holding('polkadot'), 'earn_deposit_fallback', undefined],
])('with %s, the outcome is another', (_, account, outcome, modal) => {
  const result = stake(account)
  expect(result.outcome).toBe(outcome)
  expect(result.modals).toEqual(modal ? [modal] : [])
  const cryptoAssetId = account.currency.id
  if (!modal) expect(result.state).toEqual({ intent: 'deposit', cryptoAssetId })
})

it('asks for funds when the caller wants it, whatever the account holds', () => {
  expect(stake(account, undefined, { alwaysShowNoFunds: true }).outcome).toBe('no_funds')
})
