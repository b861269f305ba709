import { Buffer } from 'node:buffer'
import { vi } from 'vitest'
import { WebSocket } from 'ws'
import { setEnvValue } from '#core/env/env.ts'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { setDeviceManagementKit } from '../kit/shared-kit.ts'
import { registerEmulatorTransport } from '../transports/emulator-transport.ts'

export type SandboxWithKit = Sandbox & { kit: DeviceManagementKit }

/** For tests: the sandbox's device over its real transport, with the services that it needs. */
export async function startSandboxWithKit(): Promise<SandboxWithKit> {
  vi.stubGlobal('WebSocket', WebSocket)
  // A test with a page has the page's kind of bytes, which libraries for Node refuse.
  vi.stubGlobal('Uint8Array', Object.getPrototypeOf(Buffer))
  const sandbox = await startSandbox()
  for (const [name, value] of Object.entries(sandbox.settings)) setEnvValue(name, value)
  const kit = new DeviceManagementKit()
  registerEmulatorTransport(kit)
  setDeviceManagementKit(kit)
  const stop = async () => {
    // A session looks for its device for a while, and would do so during the next file's tests.
    for (let [open] = kit.listConnectedDevices(); open; [open] = kit.listConnectedDevices())
      await kit.disconnect(open)
    await sandbox.stop()
  }
  return { ...sandbox, kit, stop }
}
