import { utf8ToBytes } from '@noble/hashes/utils.js'
import { dashboardInstructions } from '#device/commands/os-instructions.ts'
import { LegacyTransport } from '#device/device-access/legacy-transport.ts'
import { createDevice, type SandboxDevice } from './device.ts'
import type { DeviceApp } from './device-app.ts'

export type OpenedApp = {
  device: SandboxDevice
  transport: LegacyTransport
  /** The lines of all questions that the app has asked. */
  shown: string[]
}

/**
 * For tests: a device of its own whose user says yes, with one app open. The name may carry a
 * version, as in `Bitcoin@1.6.6`.
 */
export async function openApp(apps: DeviceApp[], text: string): Promise<OpenedApp> {
  const shown: string[] = []
  const device = createDevice(apps.map(app => recordQuestions(app, shown)))
  device.configure({ apps: [text], answers: { answer: 'approve', after: 0 } })
  const transport = new DeviceLink(device)
  const { cla, ins, p1, p2 } = dashboardInstructions.openApp
  await transport.send(cla, ins, p1, p2, utf8ToBytes(text.split('@')[0] ?? ''))
  return { device, transport, shown }
}

export class DeviceLink extends LegacyTransport {
  private readonly device: SandboxDevice

  constructor(device: SandboxDevice) {
    super()
    this.device = device
  }

  exchange(apdu: Uint8Array): Promise<Uint8Array> {
    return this.device.exchange(apdu)
  }

  async close(): Promise<void> {}
}

function recordQuestions(app: DeviceApp, shown: string[]): DeviceApp {
  return {
    ...app,
    open: context =>
      app.open({
        ...context,
        confirm: (title, lines = [], refusal) => {
          shown.push(...lines)
          return context.confirm(title, lines, refusal)
        },
      }),
  }
}
