// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { type ReactNode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useSendDialog } from './use-send-dialog.ts'

registerCoinModules([xrpFamily])

it('begins with the memo that the opener names', async () => {
  setEnv('MOCK', 'seed')
  const account = makeTestAccount('rSender', { currency: getCryptoCurrencyById('ripple') })
  await getAccountBridge(account)
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <Suspense>{children}</Suspense>
      </I18nextProvider>
    </Provider>
  )
  const params = { account, recipient: 'rExchange', memo: '7' }
  const options = { params, modalName: 'MODAL_SEND', isAgreed: false, onClose() {} }
  const { result } = await act(async () => renderHook(() => useSendDialog(options), { wrapper }))
  expect(result.current.transaction).toMatchObject({ recipient: 'rExchange', tag: 7 })
})
