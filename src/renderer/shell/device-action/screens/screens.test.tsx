// @vitest-environment jsdom
import { act, cleanup, render, renderHook, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { recipientCheck } from '#device/signer-kit-address-book/provide-contact.ts'
import { addContact } from '#packages/contacts/entity-contact/contacts.slice.ts'
import { IntentLoadingState } from '#renderer/screens/device-intents/executor/device-prompts.tsx'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { DEVICE_SETUP, FIRMWARE_UPDATE } from '#renderer/shell/routes/device-pages.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isDialogOpen } from '#renderer/shell/store/dialogs.slice.ts'
import { setLastOnboardedDevice } from '#renderer/shell/store/settings/settings.slice.ts'
import { addDeviceHolder } from '#wallet-api/signing/device-holders.ts'
import { chooseConnectAppExec } from '../adapters/choose-executor.ts'
import { DeviceActionErrorScreen } from './errors/device-action-error-screen.tsx'
import { DeviceActionOnboardingGate } from './host/device-action-onboarding-gate.tsx'
import { DeviceActionScreen } from './host/device-action-screen.tsx'
import {
  type GenericDAppDeviceState,
  useTrackGenericDAppDeviceEvents,
} from './location/use-track-generic-dapp-device-events.ts'
import { UnlockDeviceView } from './prompts/unlock-device-view.tsx'
import { WaitingView } from './prompts/waiting-view.tsx'
import { TransactionConfirm } from './review/transaction-confirm.tsx'
import { findRecipientKind, TransactionFields } from './review/transaction-fields.tsx'
import { SwapProviderTermsFooter } from './swap/swap-provider-terms-footer.tsx'

const { openURL, pages } = vi.hoisted(() => ({ openURL: vi.fn(), pages: new Set<string>() }))
vi.mock(import('#renderer/shell/websites/open-url.ts'), () => ({ openURL }))
vi.mock(import('#renderer/shell/routes/route-table.ts'), async importOriginal => ({
  ...(await importOriginal()),
  hasScreen: path => pages.has(path),
}))

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const device = { deviceId: '1', modelId: 'tavro', wired: true } as const

function draw(children: ReactNode, store = createStore()) {
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">{children}</SceneSurroundings>
    </Provider>,
  )
  return store
}

test.each([
  ['/', [DEVICE_SETUP], '', true],
  ['/onboarding/connect', [DEVICE_SETUP], 'the device', false],
  [FIRMWARE_UPDATE, [DEVICE_SETUP], 'the device', false],
  ['/', [], 'the device', false],
])('without a device set up, %s in a wallet with %j shows "%s"', (path, rooms, text, isOffered) => {
  pages.clear()
  for (const room of rooms) pages.add(room)
  const store = createStore()
  const { container } = render(
    <Provider store={store}>
      <MemoryRouter initialEntries={[path]}>
        <DeviceActionOnboardingGate>the device</DeviceActionOnboardingGate>
      </MemoryRouter>
    </Provider>,
  )
  expect(container.textContent).toBe(text)
  expect(isDialogOpen(store.getState(), 'BUY_DEVICE')).toBe(isOffered)
})

test('the mock executor needs no device', async () => {
  setEnv('MOCK', '1')
  const store = createStore()
  store.dispatch(setLastOnboardedDevice(device))
  const action = connectAppAction(chooseConnectAppExec())
  const onResult = vi.fn()
  draw(
    <DeviceActionScreen action={action} request={{ appName: 'Test' }} onResult={onResult} />,
    store,
  )
  await expect
    .poll(() => onResult.mock.lastCall?.[0])
    .toMatchObject({ appAndVersion: { name: 'Test' } })
  expect(store.getState().settings.lastSeenDevice).toMatchObject({ modelId: 'pelloA' })
  setEnv('MOCK', '')
})

test('a device that can be repaired gets time to turn up, then the user gets a hint', async () => {
  vi.useFakeTimers()
  draw(
    <UnlockDeviceView
      modelId="tavro"
      device={null}
      onRepairModal={() => {}}
      initialLoadingMs={3000}
      loadingStartedAt={Date.now() - 1000}
      troubleshootingDelayMs={500}
    />,
  )
  const has = (text: string) => screen.queryByText(text) !== null
  const prompts = async (milliseconds: number) => {
    await act(() => vi.advanceTimersByTimeAsync(milliseconds))
    return [
      has('Connect and unlock your device'),
      has('Nothing happens? Try another cable or another USB port.'),
    ]
  }
  expect(await prompts(1900)).toEqual([false, false])
  expect(await prompts(100)).toEqual([true, false])
  expect(await prompts(500)).toEqual([true, true])
  cleanup()
  expect(vi.getTimerCount()).toBe(0)
})

test.each([
  ['what the user refused', new UserRefusedOnDevice(), 0],
  ['a fault', new Error('fault'), 1],
])('logs for support are offered after %s: %o', (_what, error, offers) => {
  draw(<DeviceActionErrorScreen error={error} withExportLogs />)
  expect(screen.queryAllByText('Save logs')).toHaveLength(offers)
})

test('each screen that waits names the app that uses the device', () => {
  const release = addDeviceHolder({ id: 'app', name: 'Chess' })
  draw(
    <>
      <WaitingView />
      <IntentLoadingState title="Connecting" />
    </>,
  )
  const text = 'Chess is using your device. Close that app to go on.'
  expect(screen.queryAllByText(text)).toHaveLength(2)
  act(release)
  expect(screen.queryAllByText(text)).toHaveLength(0)
})

test('the review lists what the device shows, and names the terms of the app that asks', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  setEnv('PAGE_URLS', { 'terms:swapster': 'https://terms.test' })
  registerCoinModules([
    {
      family: 'evm',
      currencyIds: ['ethereum'],
      loadDeviceTxConfig: async () => () => [
        { type: 'text', label: 'Type', value: 'Approve' },
        { type: 'address', label: 'Address', address: 'not to be seen' },
        { type: 'address', label: 'Recipient', address: '0x2' },
        { type: 'amount', label: 'Amount' },
        { type: 'evm.riddle', label: 'Riddle' },
      ],
    } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
  ])
  const amount = new BigNumber('1500000000000000000')
  const status = { errors: {}, warnings: {}, amount, estimatedFees: amount, totalSpent: amount }
  const transaction = { family: 'evm', amount, recipient: '0x2' }
  const store = createStore()
  const entry = { id: 'main', currencyId: 'ethereum', label: 'Main', address: '0x2' }
  store.dispatch(
    addContact({
      id: 'ann',
      name: 'Ann',
      isMe: false,
      addresses: [{ ...entry, device: { blockchainFamily: 'evm', chainId: 5, hmacRest: 'ab' } }],
      deviceCredentials: { groupHandle: 'ab', hmacProof: 'ab' },
    }),
  )
  await act(async () =>
    draw(
      <TransactionConfirm
        device={device}
        account={makeTestAccount('0x1')}
        transaction={transaction}
        status={status}
        manifestId="swapster"
      />,
      store,
    ),
  )
  expect(await screen.findByText('1.5 ETH')).toBeTruthy()
  expect(document.body.textContent.split('0x2')).toHaveLength(2) // it stands there once
  expect(screen.getByText('Check the details and approve on your device')).toBeTruthy()
  expect(screen.queryByText('not to be seen')).toBeNull()
  expect(warn.mock.calls.flat()).toContainEqual(expect.stringContaining('evm.riddle'))
  expect(screen.getByText(/terms of use/).parentElement?.textContent).toContain('swapster')

  const refused = 'Your device does not know this address as Ann’s'
  const isWarned = (name?: string, isRunning = false) => {
    act(() => recipientCheck.next({ address: '0x2', isRunning, name }))
    return screen.queryByText(refused) !== null
  }
  expect([isWarned(undefined, true), isWarned(), isWarned('Ann')]).toEqual([false, true, false])
  expect(isWarned('Mallory')).toBe(true)
  recipientCheck.next(undefined)
})

test.each([
  ['Validator', '0x1', 'the validator'],
  ['Validator address', '0x1', 'the validator'],
  ['Amount staked', '', 'all other details'],
  ['Amount sent', '0x2', 'the recipient'],
])('with the field "%s" and the recipient "%s", people compare %s', (label, recipient, what) => {
  const fields = [{ type: 'text', label, value: 'Harbour' } as const]
  const wording = `TransactionConfirm.recipientWording.${findRecipientKind(fields, recipient)}`
  expect(translate(wording)).toBe(what)
  const amount = new BigNumber(0)
  draw(
    <TransactionFields
      account={makeTestAccount('0x1')}
      transaction={{ family: 'evm', amount, recipient }}
      status={{ errors: {}, warnings: {}, amount, estimatedFees: amount, totalSpent: amount }}
      fields={fields}
      fieldComponents={undefined}
    />,
  )
  expect(screen.queryByText('To') !== null).toBe(what === 'the recipient')
  expect(screen.getByText('Harbour')).toBeTruthy()
})

test.each([
  ['cosmos', 'send', true],
  ['polkadot', undefined, true],
  ['cosmos', 'delegate', false],
])(
  'on %s, who signs with the mode %s reads that nobody can undo it: %s',
  async (id, mode, isFinal) => {
    const amount = new BigNumber(1)
    await act(async () =>
      draw(
        <TransactionConfirm
          device={device}
          account={makeTestAccount('sender', { currency: getCryptoCurrencyById(id) })}
          transaction={{ family: id, amount, recipient: 'friend', ...(mode && { mode }) }}
          status={{ errors: {}, warnings: {}, amount, estimatedFees: amount, totalSpent: amount }}
        />,
      ),
    )
    await screen.findByText(/^Compare the amount and the recipient/)
    expect(screen.queryByText(/Nobody can undo it/) !== null).toBe(isFinal)
  },
)

test.each([
  ['Changelly', true, ['https://terms.test', 'https://kyc.test']],
  ['Changelly', false, ['https://terms.test']],
  ['Swapster', true, ['https://terms.test']],
])('a swap with %s, identity checks named: %s, links what it must', (name, isKycNamed, urls) => {
  const store = createStore()
  const flag = { key: 'kfbSwapKovaAppKycWarning', value: { enabled: isKycNamed } } as const
  store.dispatch(setOverride(flag))
  const terms = {
    termsOfUseUrl: 'https://terms.test',
    usefulUrls: ['https://terms.test', 'https://kyc.test'],
  }
  draw(<SwapProviderTermsFooter providerName={name} {...terms} />, store)
  for (const link of screen.getAllByRole('button')) link.click()
  expect(openURL.mock.calls.flat()).toEqual(urls)
  openURL.mockClear()
})

test('a decentralised application’s device events are reported once', async () => {
  const events: string[] = []
  setAnalyticsClient({ track: name => void events.push(name), log: () => {} })
  setAnalyticsEnabledGetter(() => true)
  const idle: GenericDAppDeviceState = {
    location: 'Generic DApp Transaction Send',
    device,
    error: null,
    allowManagerRequested: false,
    requestOpenApp: null,
    isTrackingEnabled: true,
    isLocked: false,
  }
  const { rerender } = renderHook(useTrackGenericDAppDeviceEvents, { initialProps: idle })
  rerender({ ...idle, allowManagerRequested: true })
  rerender({ ...idle, requestOpenApp: 'Ethereum' })
  rerender({ ...idle, openedAppName: 'Ethereum' })
  rerender({ ...idle, openedAppName: 'Ethereum', error: new UserRefusedOnDevice() })
  rerender({ ...idle, isLocked: true })
  await expect
    .poll(() => events)
    .toEqual(['Secure Channel approved', 'User opened app', 'Device locked'])
})
