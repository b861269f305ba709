// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setSearchedValue } from '../dialog/modular-dialog.slice.ts'
import {
  type AssetAndAccountRequest,
  useOpenAssetAndAccount,
} from './use-open-asset-and-account.ts'

const store = createStore()
const dialog = () => store.getState().modularDialog
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)
const { result } = renderHook(useOpenAssetAndAccount, { wrapper })

const warn = vi.spyOn(console, 'warn').mockReturnValue()
beforeEach(() => warn.mockClear())

it('resolves with the account, and rejects when the user leaves; the dialog is closed by then', async () => {
  const account = makeTestAccount('0x1')
  const open = (request: AssetAndAccountRequest) => {
    const answer = result.current.openAssetAndAccountPromise(request)
    return answer.finally(() => expect(dialog().isOpen).toBe(false))
  }
  const chosen = open({ flow: 'send', source: 'test' })
  store.dispatch(setSearchedValue('btc'))
  dialog().dialogParams?.onAccountSelected?.(account)
  expect(await chosen).toEqual({ account, parentAccount: undefined })

  const left = open({ source: 'ignored without a flow' })
  expect(dialog().searchedValue).toBeUndefined()
  dialog().dialogParams?.onClose?.()
  await expect(left).rejects.toThrow('Canceled by user')
  expect(dialog()).toMatchObject({ flow: 'send', source: 'test' })
})

const networks = { leftElement: 'numberOfAccounts' }
const defaults = { assets: { rightElement: 'balance' }, networks }

it.each([
  [{ assets: { filter: 'topNetworks' } }, { assets: { filter: 'topNetworks' }, networks }, 0],
  [
    { assets: { rightElement: 'undefined', colour: 1 } },
    { assets: { rightElement: 'undefined' }, networks },
    0,
  ],
  [{ assets: { rightElement: 'price' } }, defaults, 1],
  [undefined, defaults, 0],
])('takes only what it knows of the configuration %o', (drawerConfiguration, used, warnings) => {
  result.current.openAssetAndAccount({ drawerConfiguration })
  expect(dialog().dialogParams?.dialogConfiguration).toEqual(used)
  expect(warn).toHaveBeenCalledTimes(warnings)
})
