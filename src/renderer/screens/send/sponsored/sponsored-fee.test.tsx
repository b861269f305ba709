// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { type ReactNode, StrictMode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { setPaymentBook } from '#core/bridges/sending.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { MaybeSent } from '#core/errors/coin-errors.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createPaymentBook } from '#renderer/shell/persistence/payment-book.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../flow/flow-context.tsx'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { feeAsset, makeFakeSeam } from './rent/fake-seam.ts'
import { storedPendingRents } from './rent/pending-rents.slice.ts'
import { useSponsoredFee } from './sponsored-fee.ts'
import { SponsoredFeeProvider } from './sponsored-fee-provider.tsx'

let seam: EnergyRentSeam
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
    loadLocalApi: async () => ({ craftTransactionData: async () => ({ type: 'none' }) }),
    loadBridgeApi: async () => ({ getAssetFromToken: () => feeAsset }),
    loadSponsoredApi: async () =>
      new Proxy({} as EnergyRentSeam, { get: (_, name) => Reflect.get(seam, name) }),
  } as unknown as CoinModuleDescriptor,
])
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(makeTestAccount('0x1'))
})
afterEach(cleanup)

const useAll = () => ({
  fee: useSponsoredFee(),
  actions: useSendFlowActions(),
  step: useSendFlowNavigation().currentStep,
  transaction: useSendFlowState().state.transaction.transaction,
})

let count = 0
async function open(members: Partial<EnergyRentSeam> = {}, earlier?: AppStore) {
  seam = makeFakeSeam(members)
  if (!earlier) count++
  const coins = { balance: new BigNumber(100), spendableBalance: new BigNumber(100) }
  const parent = makeTestAccount(`0x${count}`, coins)
  const tokens = new BigNumber(10_000_000)
  const account = makeTestTokenAccount(parent, { balance: tokens, spendableBalance: tokens })
  const parentAccount = { ...parent, subAccounts: [account] }
  const store = createStore()
  if (earlier) {
    const { select, restore } = storedPendingRents
    const action = restore(JSON.parse(JSON.stringify(select(earlier.getState()))))
    if (action) store.dispatch(action)
  }
  setPaymentBook(createPaymentBook(store))
  store.dispatch(accountsLoaded({ accounts: [parentAccount], accountsUserData: [] }))

  const initParams = {
    account,
    parentAccount,
    recipient: '0xShop',
    skipRecipientStep: true,
    amount: '5000000',
  }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <StrictMode>
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <Suspense>
            <SendFlowRoot initParams={initParams} onClose={() => {}} stepRegistry={{}}>
              <SendFlowSessionProvider>
                <SponsoredFeeProvider>{children}</SponsoredFeeProvider>
              </SendFlowSessionProvider>
            </SendFlowRoot>
          </Suspense>
        </I18nextProvider>
      </Provider>
    </StrictMode>
  )
  const { result, unmount } = await act(async () => renderHook(useAll, { wrapper }))
  const run = (change: (all: ReturnType<typeof useAll>) => unknown) =>
    act(async () => void change(result.current))
  return { result, run, unmount, store }
}

it('pays for the energy, then signs the transfer', async () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  const submitEnergyRentPayment = vi.fn(async () => {})
  const { result, run, store } = await open({ submitEnergyRentPayment })
  await run(({ fee }) => fee.selectSponsored())
  expect(result.current.fee.isSelected).toBe(true)
  await run(({ fee }) => expect(fee.startRent()).toBe(true))
  expect(result.current).toMatchObject({
    step: 'SPONSORED_RENT_SIGNATURE',
    fee: { rent: { toSign: 'payment', rentPayment: { amount: 2_000_000n } } },
  })

  await run(({ fee }) => {
    fee.payRent('signature')
    fee.payRent('signature')
  })
  expect(submitEnergyRentPayment.mock.calls).toEqual([
    [{ orderId: 'order1', signedTransaction: 'payment signature' }],
  ])
  expect(result.current.step).toBe('SIGNATURE')
  const payer = store.getState().accounts[0]?.subAccounts?.[0]
  expect(payer?.pendingOperations.map(({ value }) => value.toNumber())).toEqual([2_000_000])

  await run(({ actions }) => actions.operation.onTransactionError(new Error('refused')))
  expect(result.current.step).toBe('SPONSORED_FAILURE')
  seam.isEnergyDelivered = async () => true
  await run(({ fee }) => fee.retryRent())
  expect(result.current.step).toBe('SIGNATURE')
  await run(({ actions }) => actions.operation.onOperationBroadcasted(makeTestOperation('a')))
  expect(result.current).toMatchObject({
    step: 'CONFIRMATION',
    fee: { rent: { phase: 'succeeded' } },
  })
  expect(submitEnergyRentPayment).toHaveBeenCalledOnce()
})

it('leaves room for the fee when everything is sent', async () => {
  const { result, run } = await open()
  const everything = { useAllAmount: true, amount: new BigNumber(0) }
  await run(({ actions }) =>
    actions.transaction.updateTransaction(transaction => ({ ...transaction, ...everything })),
  )
  await run(({ fee }) => fee.selectSponsored())
  expect(result.current.transaction).toMatchObject({
    useAllAmount: false,
    amount: new BigNumber(10_000_000 - 2_000_000 - 20_000),
  })
  await run(({ fee }) => fee.selectStandard())
  expect(result.current.transaction).toMatchObject({ ...everything, sponsored: false })
})

it('pays a higher price only after the user has agreed to it', async () => {
  const approvedFees: bigint[] = []
  const { result, run } = await open({
    classifyRentOrderError: () => ({
      reason: 'priceAboveApproved',
      offered: { asset: feeAsset, amount: 2_500_000n },
    }),
    async craftEnergyRentTransaction({ approvedFee }) {
      approvedFees.push(approvedFee as bigint)
      throw new Error('too expensive')
    },
  })
  await run(({ fee }) => fee.selectSponsored())
  await run(({ fee }) => fee.startRent())
  expect(result.current.step).toBe('SPONSORED_FAILURE')
  await run(({ fee }) => fee.retryRent())
  expect(approvedFees).toEqual([2_000_000n, 2_500_000n])

  await run(({ fee }) => fee.cancelRent())
  expect(result.current).toMatchObject({ step: 'AMOUNT', transaction: { sponsored: false } })
})

it('does not sign a transfer again whose answer is lost', async () => {
  vi.spyOn(appLogger, 'critical').mockReturnValue()
  const { result, run } = await open()
  await run(({ fee }) => fee.selectSponsored())
  await run(({ fee }) => fee.startRent())
  await run(({ fee }) => fee.payRent('signature'))
  await run(({ actions }) => actions.operation.onSigned())
  await run(({ actions }) => actions.operation.onTransactionError(new MaybeSent()))
  expect(result.current.step).toBe('CONFIRMATION')
})

it('waits after a restart for what was paid before, and does not pay twice', async () => {
  let isThere = false
  const service: Partial<EnergyRentSeam> = {
    isEnergyDelivered: async () => isThere,
    awaitEnergyDelivery: (_payer, _target, { signal } = {}) =>
      new Promise((_, reject) => signal?.addEventListener('abort', reject)),
  }
  const first = await open(service)
  await first.run(({ fee }) => fee.selectSponsored())
  await first.run(({ fee }) => fee.startRent())
  await first.run(({ fee }) => fee.payRent('signature'))
  expect(first.result.current.step).toBe('SPONSORED_POLLING')
  first.unmount()

  const second = await open(service, first.store)
  await second.run(({ fee }) => fee.selectSponsored())
  expect(second.result.current.fee.isRentArriving).toBe(true)
  await second.run(({ fee }) => expect(fee.startRent()).toBe(false))
  second.unmount()

  isThere = true
  const third = await open(service, second.store)
  expect(third.result.current.fee.isRentArriving).toBe(false)
})
