import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { NEVER } from 'rxjs'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { DeprecationDecision } from '#device/connect-app/deprecation.ts'
import type { EnsureAppReadyState } from '#device/intents/app-ready-state.ts'
import type { ConnectDeviceState, KnownDevice } from '#device/intents/connect-device-state.ts'
import { makeIntent } from '#device/intents/device-intent.ts'
import { TransportId } from '#device/transports/transport.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ConnectDeviceStateView } from './connection/connect-device-state-view.tsx'
import { EnsureAppReadyStateView } from './connection/ensure-app-ready-state-view.tsx'
import { DeviceIntentExecutorDialog } from './executor/device-intent-executor-dialog.tsx'
import { DeviceAnimationPrompt } from './executor/device-prompts.tsx'
import { ExecutorAnalyticsProvider } from './executor/executor-analytics.tsx'
import { ExecutorHeader } from './executor/executor-header.tsx'
import {
  DeviceDisconnectedComponent,
  IntentErrorComponent,
  InvalidOperationComponent,
} from './executor/failure-screens.tsx'

// All that the dialog around a device intent can show, each as wide as the dialog.

const ignore = () => {}

function Screens({ children }: { children: ReactNode }) {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <ExecutorAnalyticsProvider sourceFlow="gallery">
        <div className="flex flex-wrap gap-24">{children}</div>
      </ExecutorAnalyticsProvider>
    </Provider>
  )
}

const Screen = ({ name, children }: { name: string; children: ReactNode }) => (
  <section className="w-400">
    <p className="mb-8 body-4 text-muted">{name}</p>
    <div className="rounded-2xl bg-canvas-sheet pb-24">
      <ExecutorHeader onClose={ignore}>
        <div className="px-24">{children}</div>
      </ExecutorHeader>
    </div>
  </section>
)

const known = (deviceModelId: KnownDevice['deviceModelId'], name: string | null): KnownDevice => ({
  transport: TransportId.webHid,
  deviceModelId,
  id: '',
  name,
})
const device = known('tavro', 'Ada’s device')
const pello = known('pelloB', null)
const failure = { type: 'Unknown', cause: new Error('held by another program') } as const
const notThere = { type: 'not-available', onSelect: ignore } as const

const connectStates: ConnectDeviceState[] = [
  { type: 'Loading' },
  { type: 'NoKnownDevice' },
  {
    type: 'Discovering',
    devices: [
      { type: 'available', knownDevice: device, onSelect: ignore },
      { ...notThere, knownDevice: pello },
    ],
  },
  { type: 'Discovering', devices: [{ ...notThere, knownDevice: pello }] },
  { type: 'WaitingForSelectedDevice', device },
  { type: 'Connecting', device },
  { type: 'Connected' },
  { type: 'DiscoveryError', error: failure, retry: ignore },
  { type: 'ConnectionError', device, error: failure, retry: ignore },
  { type: 'UnknownError', error: failure.cause },
]

export const Connection = () => (
  <Screens>
    {connectStates.map((state, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
      <Screen key={index} name={state.type}>
        <ConnectDeviceStateView
          state={state}
          onConnectTalisoDevice={ignore}
          onBuyTalisoDevice={ignore}
        />
      </Screen>
    ))}
  </Screens>
)

const decision: DeprecationDecision = {
  screenSequence: ['warning', 'clearSigning'],
  currencyName: 'Ethereum',
  supportEndDate: new Date('2027-06-30'),
  deviceModelId: 'pelloA',
}
const retry = ignore
const onContinue = ignore

const readyStates: EnsureAppReadyState[] = [
  { type: 'Loading' },
  { type: 'InstallingApp' },
  { type: 'UnlockDevice' },
  { type: 'AllowSecureConnection' },
  { type: 'ConfirmOpenApp' },
  { type: 'DeviceDeprecatedNonBlocking', decision, onContinue },
  { type: 'OutdatedAppWarning', appName: 'Ethereum', onContinue },
  { type: 'UserRefusedOnDevice', retry },
  { type: 'DeviceLocked', retry },
  { type: 'DeviceBusy', retry },
  { type: 'UnsupportedFirmwareVersion' },
  { type: 'UnsupportedApplication' },
  { type: 'UnsupportedFeature' },
  { type: 'DeviceDeprecatedBlocking', decision: { ...decision, screenSequence: ['error'] } },
  { type: 'WrongDeviceForAccount' },
  { type: 'DeviceOutOfStorageSpace', appNames: ['Ethereum', 'Polygon'] },
  { type: 'DeviceNotOnboarded' },
  { type: 'InvalidProvider' },
  { type: 'Error', error: new DisconnectedDeviceDuringOperation() },
  { type: 'Success', context: { currentAppName: 'Ethereum' } },
]

export const AppReadiness = () => (
  <Screens>
    {readyStates.map(state => (
      <Screen key={state.type} name={state.type}>
        <EnsureAppReadyStateView
          state={state}
          device={{ modelId: 'pelloB', name: 'Ada’s device', productName: 'Taliso Pello B' }}
          onCancel={ignore}
        />
      </Screen>
    ))}
  </Screens>
)

const failed = {
  device: { modelId: 'pelloB', type: 'USB' },
  onRetry: ignore,
  onClose: ignore,
} as const

export const Failures = () => (
  <Screens>
    <Screen name="Disconnected">
      <DeviceDisconnectedComponent {...failed} />
    </Screen>
    <Screen name="Failed by name">
      <IntentErrorComponent {...failed} error={new DisconnectedDeviceDuringOperation()} />
    </Screen>
    <Screen name="Failed without one">
      <IntentErrorComponent {...failed} error="no idea" />
    </Screen>
    <Screen name="Two at once">
      <InvalidOperationComponent onClose={ignore} />
    </Screen>
    <Screen name="Without a picture">
      <DeviceAnimationPrompt
        action="continue"
        deviceModelId="umbra"
        deviceName="Old faithful"
        title="Continue on your device"
        banner={{ title: 'Read all of it first' }}
      />
    </Screen>
  </Screens>
)

const intent = makeIntent({ job: () => NEVER, component: () => 'At work' }, undefined)

export function InDialog() {
  const [enabled, setEnabled] = useState(false)
  return (
    <Screens>
      <ActionButton onClick={() => setEnabled(true)}>Use the device</ActionButton>
      <DeviceIntentExecutorDialog
        enabled={enabled}
        sourceFlow="gallery"
        deviceConnectionParams={{ acceptedDeviceModelIds: [] }}
        deviceInitializationInput={{
          appName: 'Ethereum',
          dependencies: [],
          requireLatestFirmware: false,
        }}
        intent={intent}
        onUserCancel={() => setEnabled(false)}
      />
    </Screens>
  )
}
