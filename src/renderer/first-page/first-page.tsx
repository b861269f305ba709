import { useMemo } from 'react'
import { useObservable } from '#core/async/use-observable.ts'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useDeviceManagementKit } from '#device/kit/use-device-management-kit.ts'
import { type ConnectedDevice, watchConnectedDevice } from './connected-device.ts'
import './first-page.css'

/** Shows that the whole chain works: window, main process, data and device. */
export function FirstPage() {
  const kit = useDeviceManagementKit()
  const device = useObservable(useMemo(() => watchConnectedDevice(kit), [kit]))
  const dataDirectory = new URLSearchParams(location.search).get('dataDirectory')

  return (
    <main className="first-page">
      <header>
        <h1>Taliso Wallet</h1>
        <p>Your accounts stay on this computer. Your keys never leave your device.</p>
      </header>
      <DeviceCard device={device} />
      <section className="card" aria-label="This computer">
        <dl>
          <Fact label="Window bridge">Version {window.zvk.version}</Fact>
          <Fact label="Data directory">
            <button type="button" onClick={() => window.zvk.files.openUserDataDirectory()}>
              {dataDirectory}
            </button>
          </Fact>
        </dl>
      </section>
    </main>
  )
}

function DeviceCard({ device }: { device?: ConnectedDevice }) {
  const { state } = device ?? {}
  return (
    <section className="card device" aria-label="Device" aria-live="polite">
      <DevicePicture isConnected={Boolean(device)} />
      {device ? (
        <div>
          <h2>{state?.deviceName || device.name}</h2>
          <p className="status">{describeStatus(state)}</p>
          <dl>
            <Fact label="Model">{getDeviceModel(device.modelId).productName}</Fact>
            <Fact label="Firmware">{state?.firmwareVersion?.os ?? '…'}</Fact>
          </dl>
        </div>
      ) : (
        <div>
          <h2>Connect your device</h2>
          <p>Plug it into this computer with its cable and unlock it.</p>
        </div>
      )}
    </section>
  )
}

function describeStatus(state: ConnectedDevice['state']): string {
  if (!state) return 'Connecting…'
  if (state.deviceStatus === 'LOCKED') return 'Locked'
  return 'Connected'
}

function Fact({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>{children}</dd>
    </div>
  )
}

function DevicePicture({ isConnected }: { isConnected: boolean }) {
  return (
    <svg className={isConnected ? 'connected' : undefined} viewBox="0 0 64 96" aria-hidden="true">
      <rect x="6" y="2" width="52" height="80" rx="9" />
      <rect className="screen" x="13" y="10" width="38" height="56" rx="3" />
      <path d="M32 82v12" />
    </svg>
  )
}
