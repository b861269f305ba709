import { bytesToHex } from '@noble/hashes/utils.js'
import { NEVER, type Subscription } from 'rxjs'
import { JobQueue } from '#core/async/job-queue.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import type { AppHost } from '../handlers/app-host.ts'
import { withOutcome } from '../handlers/tracker.ts'
import type { WalletApiWalletHandlers } from '../server/method-table.ts'
import { addDeviceHolder } from './device-holders.ts'

type OpenDevice = { transportId: string; transport: DeviceTransport; hold: Subscription }

/**
 * Lets an app speak with a device that the user chose for it. The device is the app's until the app
 * closes it, asks for another one or is gone.
 */
export function createDeviceHandlers(host: AppHost): WalletApiWalletHandlers {
  const { chooseDevice } = host.uiHooks
  if (!chooseDevice) return {}
  let current: OpenDevice | undefined
  const queue = new JobQueue()

  const close = () => {
    current?.hold.unsubscribe()
    current = undefined
  }
  const getDevice = (transportId: string): OpenDevice => {
    if (current?.transportId !== transportId) throw new Error('No device transport')
    return current
  }

  return {
    async 'device.open'() {
      const page = host.getPage()
      close()
      const deviceId = await page.askForDevice(chooseDevice, {})
      const device = await holdDevice(deviceId, page.signal)
      close()
      current = device
      device.hold.add(addDeviceHolder(page.manifest))
      device.hold.add(() => {
        if (current === device) current = undefined
      })
      return device.transportId
    },

    async 'device.exchange'({ transportId, apduHex }) {
      const apdu = readHex(apduHex)
      if (!apdu) throw new Error('apduHex holds no bytes')
      // One after the other: an answer does not say which command it belongs to.
      return queue.run(() => {
        const { transport } = getDevice(transportId)
        return withOutcome(host, 'deviceExchange', async () =>
          bytesToHex(await transport.exchange(apdu)),
        )
      })
    },

    async 'device.close'({ transportId }) {
      getDevice(transportId)
      close()
      return transportId
    },
  }
}

function holdDevice(deviceId: string, signal: AbortSignal): Promise<OpenDevice> {
  return new Promise((resolve, reject) => {
    const hold = withDevice(deviceId)(transport => {
      // The subscription exists only after this call.
      queueMicrotask(() => resolve({ transportId: crypto.randomUUID(), transport, hold }))
      return NEVER
    }).subscribe({ error: reject })
    const release = () => {
      hold.unsubscribe()
      reject(signal.reason)
    }
    signal.addEventListener('abort', release, { once: true })
    hold.add(() => signal.removeEventListener('abort', release))
    if (signal.aborted) release()
  })
}
