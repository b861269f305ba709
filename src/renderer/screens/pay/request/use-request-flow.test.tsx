// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { blacklistToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useRequestFlow } from './use-request-flow.ts'

test('a token that the account does not hold yet is asked for by its own name', () => {
  const store = createStore()
  store.dispatch(blacklistToken(testToken.id))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const options = { openIntro: vi.fn() }
  const { result } = renderHook(() => useRequestFlow(options), { wrapper })
  act(() => result.current.open())
  const { dialogParams } = store.getState().modularDialog
  const account = makeTestAccount('0x1')
  act(() => dialogParams?.onAccountSelected?.(account, undefined, testToken))

  const { asset, network, address } = result.current.card ?? {}
  expect([asset, network, address]).toEqual([testToken, account.currency, '0x1'])
  expect(store.getState().settings.blacklistedTokenIds).toEqual([]) // what comes would look lost
})
