// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AssetDetail } from '../use-asset-detail-view-model.ts'
import { useAssetHiding } from './use-asset-hiding.ts'

it('hides an asset on all networks, and shows it again though no account has it any more', () => {
  const store = createStore()
  const accounts = ['ethereum', 'base'].map(id =>
    makeTestAccount('0x1', { currency: getCryptoCurrencyById(id) }),
  )
  const held: object = {
    distributionItem: { accounts },
    talisoIds: ['ethereum', 'base', 'arbitrum'],
  }
  const { result, rerender } = renderHook((asset: object) => useAssetHiding(asset as AssetDetail), {
    initialProps: held,
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  })
  const hiddenIds = () => store.getState().settings.blacklistedTokenIds
  expect(result.current.isHidden).toBe(false)
  act(() => result.current.hide())
  expect(result.current.isHidden).toBe(true)
  expect(hiddenIds()).toEqual(['ethereum', 'base'])

  rerender({ ...held, distributionItem: undefined })
  expect(result.current.isHidden).toBe(true)
  act(() => result.current.show())
  expect(result.current.isHidden).toBe(false)
  expect(hiddenIds()).toEqual([])
})
