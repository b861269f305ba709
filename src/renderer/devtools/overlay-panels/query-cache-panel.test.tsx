// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { marketApi } from '#core/market/market-api.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import QueryCachePanel from './query-cache-panel.tsx'

it('lists what the page has asked, once it is opened', async () => {
  const store = createStore()
  await store.dispatch(marketApi.util.upsertQueryData('getAltSeasonIndex', undefined, { value: 5 }))
  render(
    <Provider store={store}>
      <QueryCachePanel />
    </Provider>,
  )
  expect(screen.queryByRole('table')).toBeNull()
  fireEvent.click(screen.getByRole('button'))
  const cells = screen.getAllByRole('cell').map(({ textContent }) => textContent)
  const age = expect.stringMatching(/^\d+ s$/)
  expect(cells).toEqual(['marketApi: getAltSeasonIndex(undefined)', 'fulfilled', age])
})
