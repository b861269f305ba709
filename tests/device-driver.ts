import { filter, firstValueFrom, lastValueFrom, map } from 'rxjs'
import { setEnvValue } from '#core/env/env.ts'
import { createDeviceAction } from '#device/device-actions/create-device-action.ts'
import { openApp } from '#device/device-actions/open-app.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { registerEmulatorTransport } from '#device/transports/emulator-transport.ts'

export type DeviceDriver = {
  /** Resolves once a device is there, with the version of its firmware. */
  connect(): Promise<string>
  /** Resolves once no device is there. */
  isGone(): Promise<void>
  /** What stopped it, or "open". */
  openApp(name: string): Promise<string>
}

declare global {
  var deviceDriver: DeviceDriver
}

// Runs in the wallet's page: all its traffic takes the road that the wallet's own takes.
for (const [name, value] of Object.entries(window.zvk.bootstrap.env)) setEnvValue(name, value)
const kit = new DeviceManagementKit()
registerEmulatorTransport(kit)
let sessionId = ''

globalThis.deviceDriver = {
  connect: async () => {
    const devices = kit.listenToAvailableDevices().pipe(map(([device]) => device))
    const device = await firstValueFrom(devices.pipe(filter(device => device !== undefined)))
    sessionId = await kit.connect(device)
    const states = kit.getDeviceSessionState({ sessionId })
    const versions = states.pipe(map(({ firmwareVersion }) => firmwareVersion?.os))
    return firstValueFrom(versions.pipe(filter(version => version !== undefined)))
  },
  isGone: async () => {
    await firstValueFrom(kit.listenToAvailableDevices().pipe(filter(devices => !devices.length)))
  },
  openApp: async appName => {
    const deviceAction = createDeviceAction('Open app', tools => openApp(tools, appName))
    const { observable } = kit.executeDeviceAction({ sessionId, deviceAction })
    const state = await lastValueFrom(observable)
    return state.status === 'Error' ? String(toWalletError(state.error)) : 'open'
  },
}
