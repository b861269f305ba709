// @vitest-environment jsdom
import { cleanup, render } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetTrendCell, AssetValueCell } from './asset-cells.tsx'

afterEach(cleanup)

// Who holds ether on another network needs no price of the one that gives the asset its name.
it.each([
  [500, '$5.00 0.00%'],
  [0, '- -'],
])('a value of %i and its change are shown as %s', (value, shown) => {
  const currency = getCryptoCurrencyById('ethereum')
  const row = { currency, balance: 1e18, value, distribution: 1, accounts: [], trend: 0 }
  const { container } = render(
    <Provider store={createStore()}>
      <AssetValueCell row={{ ...row, isPlaceholder: false }} />{' '}
      <AssetTrendCell row={{ ...row, isPlaceholder: false }} />
    </Provider>,
  )
  expect(container.textContent).toBe(shown)
})
