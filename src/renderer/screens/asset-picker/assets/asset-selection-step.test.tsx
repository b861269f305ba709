// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { testToken } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetSelectionStep } from './asset-selection-step.tsx'

registerCoinModules([{ family: 'evm', currencyIds: ['ethereum'] }] as CoinModuleDescriptor[])
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

it('offers what the wallet knows while the service is silent, and chooses nothing', async () => {
  vi.useFakeTimers()
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(400)
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  setEnv('ASSETS_DATA_API', 'https://assets.test')
  const onOnlyAsset = vi.fn()
  render(
    <Provider store={createStore()}>
      <SceneSurroundings scheme="light">
        <AssetSelectionStep
          params={{ currencies: ['ethereum', testToken.id] }}
          onAssetSelected={() => {}}
          onOnlyAsset={onOnlyAsset}
        />
      </SceneSurroundings>
    </Provider>,
  )
  expect(screen.queryByText('Ethereum')).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(screen.getByText('Ethereum')).toBeTruthy()
  expect(onOnlyAsset).not.toHaveBeenCalled()
})
