// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { type ReactNode, StrictMode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded, updateAccount } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import type { SendFlowInitParams } from '../flow-types.ts'
import { useSendFlow } from './use-send-flow.ts'

registerCoinModules([xrpFamily])
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(account)
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

const account = makeTestAccount('rSender', {
  currency: getCryptoCurrencyById('ripple'),
  balance: new BigNumber(100_000_000),
})
const payment = makeTestOperation(account.id, { hash: 'new' })

async function open(params: SendFlowInitParams = {}) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  const onClose = vi.fn()
  const initParams = { account, ...params }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <StrictMode>
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <Suspense>{children}</Suspense>
        </I18nextProvider>
      </Provider>
    </StrictMode>
  )
  const { result } = await act(async () =>
    renderHook(() => useSendFlow({ initParams, onClose, stepRegistry: {} }), { wrapper }),
  )
  return {
    store,
    flow: () => result.current,
    transaction: () => result.current.state.state.transaction,
    step: () => result.current.navigation.currentStep,
    async pay() {
      const { actions, navigation } = result.current
      await act(async () => {
        actions.transaction.setRecipient({ address: 'rShop', memo: { value: '7' } })
        navigation.navigation.goToNextStep()
      })
      await act(async () =>
        actions.transaction.updateTransaction(transaction => ({
          ...transaction,
          amount: new BigNumber(5),
        })),
      )
      await act(async () => navigation.navigation.goToNextStep())
    },
  }
}

it('pays the chosen recipient, with the memo, and nobody once the recipient is taken back', async () => {
  const { flow, pay, transaction, step } = await open()
  const { actions } = flow()
  await pay()
  expect(step()).toBe('SIGNATURE')
  expect(transaction()).toMatchObject({
    bridgePending: false,
    transaction: { recipient: 'rShop', tag: 7 },
    status: { errors: {}, amount: new BigNumber(5) },
  })
  expect(flow().actions).toBe(actions)

  await act(async () => actions.resetRecipient())
  expect(transaction().transaction).toMatchObject({ recipient: '', tag: undefined })
})

it.each<[string, SendFlowInitParams, string, object]>([
  ['asks for a memo', { recipient: 'rShop', skipRecipientStep: true }, 'RECIPIENT', {}],
  [
    'pays a contact at once',
    { recipient: 'rShop', skipRecipientStep: true, source: 'pay', amount: '12', memo: '3' },
    'AMOUNT',
    { amount: new BigNumber(12), tag: 3 },
  ],
  [
    'takes no nonsense',
    { recipient: 'rShop', amount: '-1' },
    'RECIPIENT',
    { amount: new BigNumber(0) },
  ],
])('%s', async (_, params, step, transaction) => {
  const opened = await open(params)
  expect(opened.step()).toBe(step)
  expect(opened.transaction().transaction).toMatchObject({ recipient: 'rShop', ...transaction })
})

it('sends a memo without the marks that were copied along', async () => {
  const { flow, transaction } = await open()
  const memo = { value: '\u200e 7\ufeff' }
  await act(async () => flow().actions.transaction.setRecipient({ address: 'rShop', memo }))
  expect(transaction().transaction).toMatchObject({ tag: 7 })
})

it('asks for the memo of an exchange, also when the user wants to be asked no more', async () => {
  const { store, flow, step } = await open()
  const fields = { recipients: ['rExchange'], extra: { memo: '7' } }
  const operations = [makeTestOperation(account.id, { type: 'OUT', ...fields })]
  await act(async () => {
    store.dispatch(updateAccount({ id: account.id, operations }))
    store.dispatch(updateSettings({ doNotAskAgainSkipMemo: true }))
  })
  const goOnTo = (address: string) =>
    act(async () => {
      flow().navigation.navigation.goToStep('RECIPIENT')
      flow().actions.transaction.setRecipient({ address })
      flow().navigation.navigation.goToNextStep()
    })
  await goOnTo('rFriend')
  expect(step()).toBe('AMOUNT')
  await goOnTo('rExchange')
  expect(step()).toBe('SKIP_MEMO_CONFIRMATION')
})

it('changes nothing any more while the device shows the transaction', async () => {
  const { store, flow, pay, transaction } = await open()
  const sync = (balance: number) =>
    act(
      async () =>
        void store.dispatch(updateAccount({ id: account.id, balance: new BigNumber(balance) })),
    )
  await sync(99_000_000)
  expect(flow().state.state.account.account?.balance.toNumber()).toBe(99_000_000)

  await pay()
  const agreed = transaction()
  await sync(0)
  expect(transaction()).toBe(agreed)
})

it('shows what became of the payment, and lets the user try again', async () => {
  const critical = vi.spyOn(appLogger, 'critical').mockReturnValue()
  const { flow, pay, step } = await open({ source: 'pay' })
  const { operation } = flow().actions
  const status = () => [step(), flow().state.state.flowStatus]
  await pay()

  await act(async () => operation.onTransactionError(new UserRefusedOnDevice()))
  expect(status()).toEqual(['CONFIRMATION', 'failure'])
  expect(critical).not.toHaveBeenCalled()
  await act(async () => operation.onRetry())
  expect(status()).toEqual(['SIGNATURE', 'idle'])

  await act(async () => {
    operation.onSigned()
    operation.onTransactionError(new Error('refused by the node'))
  })
  expect(status()).toEqual(['CONFIRMATION', 'error'])
  expect(critical).toHaveBeenCalledOnce()

  await act(async () => {
    operation.onRetry()
    operation.onOperationBroadcasted(payment)
  })
  expect(status()).toEqual(['PAY_SUCCESS', 'success'])
})
