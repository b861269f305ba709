import {
  type MockDevicePress,
  type MockDeviceRecord,
  type MockDeviceServerClient,
  MockDeviceServerError,
} from '#device/transports/mock-server-client.ts'

/** What can be done with the screen of one simulated device. */
export type DeviceScreenApi = {
  /** Nothing when the device has no screen. */
  screenshot(): Promise<Blob | undefined>
  idle(): Promise<{ kind: 'os-info'; device: MockDeviceRecord }>
  pressButton(button: string, action: MockDevicePress): Promise<void>
  /** In pixels of the screenshot. */
  touch(x: number, y: number, action: MockDevicePress): Promise<void>
  openApp(name: string): Promise<void>
}

const OPEN_APP = [0xe0, 0xd8, 0x00, 0x00]
const NO_SCREEN = 409

export function createDeviceScreenApi(
  client: MockDeviceServerClient,
  deviceId: string,
): DeviceScreenApi {
  return {
    async screenshot() {
      try {
        return await client.getScreenshot(deviceId)
      } catch (error) {
        if (error instanceof MockDeviceServerError && error.status === NO_SCREEN) return undefined
        throw error
      }
    },
    async idle() {
      const device = await client.getDevice(deviceId)
      // It has no screen either, but that is not worth telling.
      if (device.plugged === false) throw new Error('The device is unplugged')
      return { kind: 'os-info', device }
    },
    pressButton: (button, action) => client.pressButton(deviceId, button, action),
    touch: (x, y, action) => client.touch(deviceId, x, y, action),
    async openApp(name) {
      const bytes = new TextEncoder().encode(name)
      if (bytes.length > 255) throw new Error(`App name too long to open: ${name}`)
      const apdu = Uint8Array.of(...OPEN_APP, bytes.length, ...bytes)
      const { response } = await client.sendApdu(deviceId, apdu)
      const status = response.slice(-4)
      if (status !== '9000') throw new Error(`Could not open ${name} (${status})`)
    },
  }
}
