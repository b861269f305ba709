// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import type { ZcashBridge, ZcashSyncObserver } from '#bridge-scripts/window-bridge.ts'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import { zcashFamily } from '#coins/zcash/family.ts'
import { provideZcashNative } from '#coins/zcash/native/native-access.ts'
import { createPrivateInfo } from '#coins/zcash/private-info.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import {
  accountsLoaded,
  updateAccountWithUpdater,
} from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ZcashAppEffects } from './app-effects.tsx'
import { ZcashOperationAddressCell } from './operation-pieces.tsx'
import { getDurationBucket } from './private-balance/first-sync.ts'
import PrivateBalanceSection from './private-balance/private-balance-section.tsx'
import { ZcashPrivateReceiveBlock } from './receive/private-address.tsx'
import { cutMemo } from './send/memo-field.tsx'

const getShieldedAddress = vi.hoisted(() => vi.fn())
vi.mock(import('#coins/zcash/bridge/account-keys.ts'), async load => ({
  ...(await load()),
  getShieldedAddress,
}))

supplyFakeHost()
registerCoinModules([zcashFamily])
const currency = getCryptoCurrencyById('zcash')
const account: ZcashAccount = {
  ...makeTestAccount('xpub', { currency }),
  privateInfo: {
    ...createPrivateInfo(),
    ufvk: 'uview1',
    syncState: 'ready',
    lastProcessedBlock: 1007,
  },
}
beforeAll(async () => {
  const zaino = { url: 'http://indexer' }
  KovaConfig.setAllOverrides({ config_currency_zcash: { status: { type: 'active' }, zaino } })
  await getAccountBridge(account)
})
afterEach(cleanup)

it('cuts a message between characters', () => {
  expect(cutMemo('a'.repeat(600))).toHaveLength(512)
  expect([...cutMemo('🍋'.repeat(200))]).toHaveLength(128)
})

it('counts five minutes to the longer scans', () => {
  expect([299_999, 300_000, 21_600_000].map(getDurationBucket)).toEqual([
    'under_5m',
    '5m_30m',
    'over_6h',
  ])
})

function Section() {
  const [shown] = useAppSelector(({ accounts }) => accounts)
  return shown && <PrivateBalanceSection account={shown} />
}

it('runs one scan at a time, shows how far it is, and stops it', async () => {
  const stop = vi.fn()
  let observer: ZcashSyncObserver | undefined
  const startSync = vi.fn<ZcashBridge['startSync']>((_request, given) => {
    observer = given
    return stop
  })
  provideZcashNative(() => ({ startSync }) as Partial<ZcashBridge> as ZcashBridge)
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <Suspense>
              <Section />
            </Suspense>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  const start = screen.getByTestId('zcash-start-sync')
  await act(async () => {
    fireEvent.click(start)
    fireEvent.click(start)
  })
  expect(startSync).toHaveBeenCalledOnce()
  expect(startSync.mock.lastCall?.[0]).toMatchObject({ startHeight: 908, ufvk: 'uview1' })
  await act(async () =>
    observer?.next({
      processedBlocks: 1,
      remainingBlocks: 3,
      lastProcessedBlock: 1008,
      transactions: [],
    }),
  )
  expect(screen.getByRole('status').textContent).toContain('25%')

  await act(async () => void fireEvent.click(screen.getByTestId('zcash-stop-sync')))
  expect(stop).toHaveBeenCalledOnce()
  expect(store.getState().accounts[0]).toMatchObject({
    privateInfo: { syncState: 'stopped', lastProcessedBlock: 1008 },
  })
  expect(store.getState().shieldedSyncSubscriptions).toEqual([])

  await act(async () => void fireEvent.click(screen.getByTestId('zcash-start-sync')))
  await act(async () => observer?.complete())
  // Months may go by until the next one.
  expect(screen.getByRole('status').textContent).toContain(`${new Date().getFullYear()}`)
})

it('scans after each sync for as long as a private payment is on its way, or too new to be spent', async () => {
  let isBusy = false
  const startSync = vi.fn<ZcashBridge['startSync']>((_request, observer) => {
    queueMicrotask(() => (isBusy ? observer.error(new Error('busy')) : observer.complete()))
    return () => {}
  })
  provideZcashNative(() => ({ startSync }) as Partial<ZcashBridge> as ZcashBridge)
  const store = createStore()
  const { privateInfo = createPrivateInfo() } = account
  const paid: ZcashAccount = {
    ...account,
    privateInfo: { ...privateInfo, syncState: 'complete' },
    pendingOperations: [makeTestOperation(account.id, { extra: { zcashPrivate: true } })],
  }
  store.dispatch(accountsLoaded({ accounts: [paid], accountsUserData: [] }))
  await act(async () =>
    render(
      <Provider store={store}>
        <ZcashAppEffects />
      </Provider>,
    ),
  )
  const sync = (time: number, changes: Partial<ZcashAccount> = {}) =>
    act(async () => {
      const synced = { lastSyncDate: new Date(time), ...changes }
      store.dispatch(updateAccountWithUpdater(paid.id, latest => ({ ...latest, ...synced })))
    })
  expect(startSync).toHaveBeenCalledTimes(1)
  await sync(1)
  expect(startSync).toHaveBeenCalledTimes(2)
  isBusy = true
  await sync(2)
  isBusy = false
  await sync(3)
  expect(startSync).toHaveBeenCalledTimes(4)
  await sync(4, { pendingOperations: [] })
  expect(startSync).toHaveBeenCalledTimes(4)

  // What came back can be spent twelve blocks later, which only the next scan finds out.
  const { privateInfo: scanned = createPrivateInfo() } = paid
  const change = { amount: new BigNumber(1), memo: '', transfer_type: 'internal', nullifier: '0' }
  const decryptedData = { orchard_outputs: [], sapling_outputs: [], ironwood_outputs: [change] }
  const place = { id: 'aa', blockHeight: 1000, blockHash: '', timestamp: 0 }
  const transactions = [{ ...place, fee: new BigNumber(0), decryptedData }]
  await sync(5, { blockHeight: 1011, privateInfo: { ...scanned, transactions } })
  expect(startSync).toHaveBeenCalledTimes(4)
  await sync(6, { blockHeight: 1012 })
  expect(startSync).toHaveBeenCalledTimes(5)
})

it('hides whom a private payment went to, together with the amounts', () => {
  supplyFakeHost({ useDiscreetMode: () => true })
  const draw = (recipient: string) => {
    const operation = makeTestOperation(account.id, { type: 'OUT', recipients: [recipient] })
    const { container } = render(
      <I18nextProvider i18n={i18n}>
        <ZcashOperationAddressCell operation={operation} />
      </I18nextProvider>,
    )
    return container.innerHTML
  }
  expect(draw('u1friend')).not.toContain('u1friend')
  expect(draw('t1shop')).toContain('t1shop')
  supplyFakeHost()
})

it('only passes on the private address that the device shows, too', async () => {
  const { privateInfo = createPrivateInfo() } = account
  const holder = { ...account, privateInfo: { ...privateInfo, shieldedAddress: 'u1own' } }
  const device = { deviceId: '', modelId: 'pelloA', wired: true }
  render(
    <Provider store={createStore()}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <ZcashPrivateReceiveBlock account={holder} device={device} isAddressVerified />
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  const compare = () =>
    act(async () => void fireEvent.click(screen.getByTestId('verify-private-address')))
  expect(screen.queryByTestId('copy-wrapper')).toBeNull()
  getShieldedAddress.mockResolvedValueOnce({ address: 'u1other' })
  await compare()
  expect(screen.queryByTestId('private-address')).toBeNull()
  getShieldedAddress.mockResolvedValueOnce({ address: 'u1own' })
  await compare()
  expect(screen.getByTestId('private-address')).toBeTruthy()
  expect(screen.getByTestId('copy-wrapper')).toBeTruthy()
})
