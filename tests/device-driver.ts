import { lastValueFrom } from 'rxjs'
import { setEnvValue } from '#core/env/env.ts'
import { createDeviceAction } from '#device/device-actions/create-device-action.ts'
import { openApp } from '#device/device-actions/open-app.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import { DeviceManagementKit } from '#device/kit/device-management-kit.ts'
import { registerEmulatorTransport } from '#device/transports/emulator-transport.ts'

export type DeviceDriver = {
  connect(): Promise<void>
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
  connect: () =>
    new Promise((resolve, reject) => {
      const subscription = kit.listenToAvailableDevices().subscribe(([device]) => {
        if (!device) return
        queueMicrotask(() => subscription.unsubscribe())
        kit.connect(device).then(id => {
          sessionId = id
          resolve()
        }, reject)
      })
    }),
  openApp: async appName => {
    const deviceAction = createDeviceAction('Open app', tools => openApp(tools, appName))
    const { observable } = kit.executeDeviceAction({ sessionId, deviceAction })
    const state = await lastValueFrom(observable)
    return state.status === 'Error' ? String(toWalletError(state.error)) : 'open'
  },
}
