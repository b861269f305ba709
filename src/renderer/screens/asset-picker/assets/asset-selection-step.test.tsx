// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { AssetCategory } from '#core/market/assets-data.ts'
import { importStablecoins } from '#core/market/stablecoins.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetSelectionStep } from './asset-selection-step.tsx'

registerCoinModules([{ family: 'evm', currencyIds: ['ethereum'] }] as CoinModuleDescriptor[])
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

const { id, name, ticker } = testToken
it.each([
  ['Ethereum', { currencies: ['ethereum', id] }],
  [name, { categories: [AssetCategory.Stablecoins] }],
])('offers %s while the service is silent, and chooses nothing', async (known, params) => {
  vi.useFakeTimers()
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(400)
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  setEnv('ASSETS_DATA_API', 'https://assets.test')
  const onOnlyAsset = vi.fn()
  const store = createStore()
  const ether = makeTestAccount('0x1')
  store.dispatch(replaceAccounts([{ ...ether, subAccounts: [makeTestTokenAccount(ether)] }]))
  store.dispatch(importStablecoins({ list: [{ id, name, ticker, currencyIds: [id] }] }))
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <AssetSelectionStep params={params} onAssetSelected={() => {}} onOnlyAsset={onOnlyAsset} />
      </SceneSurroundings>
    </Provider>,
  )
  expect(screen.queryByText(known)).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(screen.getByText(known)).toBeTruthy()
  expect(onOnlyAsset).not.toHaveBeenCalled()
})
