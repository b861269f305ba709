import type { PageIpc } from '../page-ipc.ts'
import type { HidDeviceFacts } from './hid-devices.ts'

/**
 * Runs in the wallet's page as text: it may use nothing from outside itself. It puts on `navigator.hid`
 * what the wallet uses of WebHID. The browser's own asks the user to pick a device at each start.
 */
export function installWebHid(ipc: PageIpc): void {
  class Device extends EventTarget {
    readonly id: string
    readonly productId: number
    readonly productName: string
    opened = false

    constructor({ id, productId, productName }: HidDeviceFacts) {
      super()
      this.id = id
      this.productId = productId
      this.productName = productName
    }

    async open() {
      await ipc.invoke('hid:open', this.id)
      this.opened = true
    }

    async close() {
      this.opened = false
      await ipc.invoke('hid:close', this.id)
    }

    async sendReport(reportId: number, data: Uint8Array) {
      await ipc.invoke('hid:send', this.id, [reportId, ...data])
    }
  }

  // The same device is the same object for as long as it stays plugged in.
  const devices = new Map<string, Device>()
  const knownDevice = (facts: HidDeviceFacts) => {
    const device = devices.get(facts.id) ?? new Device(facts)
    devices.set(facts.id, device)
    return device
  }
  const hid = Object.assign(new EventTarget(), {
    getDevices: async () => ((await ipc.invoke('hid:list')) as HidDeviceFacts[]).map(knownDevice),
  })
  const dispatch = (target: EventTarget, type: string, fields: object) => {
    target.dispatchEvent(Object.assign(new Event(type), fields))
  }

  ipc.on('hid:connected', facts => {
    dispatch(hid, 'connect', { device: knownDevice(facts as HidDeviceFacts) })
  })
  ipc.on('hid:disconnected', id => {
    const device = devices.get(id as string)
    if (!device) return
    devices.delete(device.id)
    device.opened = false
    dispatch(hid, 'disconnect', { device })
  })
  ipc.on('hid:input', (id, bytes) => {
    const data = new DataView(new Uint8Array(bytes as number[]).buffer)
    const device = devices.get(id as string)
    if (device) dispatch(device, 'inputreport', { data })
  })

  Object.defineProperty(navigator, 'hid', { value: hid, configurable: true })
}
