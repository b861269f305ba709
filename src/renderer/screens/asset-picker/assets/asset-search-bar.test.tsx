// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { track } from '#core/analytics/track.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetSearchBar } from './asset-search-bar.tsx'

vi.mock(import('#core/analytics/track.ts'), async importOriginal => ({
  ...(await importOriginal()),
  track: vi.fn(async () => {}),
}))

it('keeps what was searched for without blanks, and reports each new text once, but no address', () => {
  vi.useFakeTimers()
  const store = createStore()
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <AssetSearchBar configuration={{ rightElement: 'balance' }} />
      </SceneSurroundings>
    </Provider>,
  )
  const type = (value: string) => {
    fireEvent.change(screen.getByTestId('modular-asset-dialog-search-input'), { target: { value } })
    act(() => void vi.advanceTimersByTime(500))
    return store.getState().modularDialog.searchedValue
  }
  expect(type(' btc ')).toBe('btc')
  expect(type(' btc  ')).toBe('btc')
  expect(type('')).toBe('')
  expect(type('0x52908400')).toBe('0x52908400')
  expect(vi.mocked(track).mock.calls).toEqual([
    [
      'asset_searched',
      expect.objectContaining({
        searched_value: 'btc',
        asset_component_features: { balance: true, market_trend: false, apy: false, filter: false },
      }),
    ],
    ['asset_searched', expect.objectContaining({ searched_value: '' })],
  ])
})
