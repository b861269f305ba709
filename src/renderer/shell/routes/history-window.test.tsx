// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { HashRouter, useLocation, useNavigate } from 'react-router'
import { expect, it } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { createHistoryWindow } from './history-window.ts'

const account = makeTestAccount('xpubOfTheUser')
const token = makeTestTokenAccount(account)
const ids = new Map([account, token].map(({ id }) => [getAccountAlias(id), id]))

it('hides account ids from the browser, and gives them back to the page', () => {
  const historyWindow = createHistoryWindow(alias => ids.get(alias))
  const { result } = renderHook(() => ({ navigate: useNavigate(), at: useLocation() }), {
    wrapper: ({ children }) => <HashRouter window={historyWindow}>{children}</HashRouter>,
  })
  const state = {
    account: token.id,
    list: [{ id: account.id }, 7, null],
    returnTo: `/account/${account.id}`,
    time: 'at 10:30:00',
  }
  const query = new URLSearchParams({ accountIds: `${account.id},${token.id}` })
  act(() => void result.current.navigate(`/history?${query}`, { state }))

  expect(location.href + JSON.stringify(history.state)).not.toContain('xpubOfTheUser')
  expect(result.current.at.state).toEqual({
    ...state,
    returnTo: `/account/${getAccountAlias(account.id)}`,
  })
  expect(new URLSearchParams(result.current.at.search).get('accountIds')).toBe(
    [...ids.keys()].join(),
  )
})
