// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { beforeAll, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { CountervaluesProvider } from '#core/countervalues/use-countervalues.tsx'
import { setEnv } from '#core/env/env.ts'
import { importStablecoins } from '#core/market/stablecoins.ts'
import type { Account } from '#core/model/account.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { usePayBalance } from './use-pay-balance.ts'

// Nobody answers.
beforeAll(() => setEnv('ASSETS_DATA_API', 'http://127.0.0.1:9'))

const ether = { ...makeTestAccount('0x1'), balance: new BigNumber(1) }
const token = { ...makeTestTokenAccount(ether), balance: new BigNumber(5) }
const holder = { ...ether, subAccounts: [token] }
const { id, name, ticker } = token.token

test.each<[string, Account[], boolean, string]>([
  ['who has no accounts has none', [], false, 'empty'],
  ['without a list nobody can tell', [holder], false, 'unknown'],
  ['the last list still tells', [holder], true, 'funded'],
  ['and tells of none, too', [ether], true, 'empty'],
])('offline, %s', async (_, accounts, isListStored, status) => {
  const store = createStore()
  store.dispatch(replaceAccounts(accounts))
  if (isListStored)
    store.dispatch(importStablecoins({ list: [{ id, name, ticker, currencyIds: [id] }] }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <CountervaluesProvider accounts={[]} to={ether.currency} refreshRate={1e6}>
        {children}
      </CountervaluesProvider>
    </Provider>
  )
  const { result } = renderHook(usePayBalance, { wrapper })
  await vi.waitFor(() => expect(result.current.status).toBe(status))
})
