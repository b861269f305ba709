import type { PageIpc } from '../page-ipc.ts'
import type { HidDeviceFacts } from './hid-devices.ts'

/**
 * Runs in the wallet's page as text: it may use nothing from outside itself. It puts an object with
 * the interface of WebHID on `navigator.hid`. The browser's own asks the user to pick a device at
 * each start.
 */
export function installWebHid(ipc: PageIpc): void {
  class Device extends EventTarget {
    readonly vendorId: number
    readonly productId: number
    readonly productName: string
    readonly collections: { usagePage: number; usage: number }[]
    readonly id: string
    opened = false
    oninputreport: ((event: Event) => void) | null = null

    constructor(facts: HidDeviceFacts) {
      super()
      this.id = facts.id
      this.vendorId = facts.vendorId
      this.productId = facts.productId
      this.productName = facts.productName
      this.collections = [{ usagePage: facts.usagePage, usage: facts.usage }]
    }

    async open() {
      await ipc.invoke('hid:open', this.id)
      this.opened = true
    }

    async close() {
      this.opened = false
      await ipc.invoke('hid:close', this.id)
    }

    async forget() {
      await this.close()
    }

    async sendReport(reportId: number, data: BufferSource) {
      const bytes = ArrayBuffer.isView(data)
        ? new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
        : new Uint8Array(data)
      await ipc.invoke('hid:send', this.id, [reportId, ...bytes])
    }
  }

  class Hid extends EventTarget {
    onconnect: ((event: Event) => void) | null = null
    ondisconnect: ((event: Event) => void) | null = null

    async getDevices() {
      const found = (await ipc.invoke('hid:list')) as HidDeviceFacts[]
      return found.map(knownDevice)
    }

    async requestDevice({ filters = [] }: { filters?: Partial<Device>[] } = {}) {
      const devices = await this.getDevices()
      const matches = (device: Device, filter: Partial<Device>) =>
        (filter.vendorId ?? device.vendorId) === device.vendorId &&
        (filter.productId ?? device.productId) === device.productId
      return devices.filter(
        device => filters.length === 0 || filters.some(filter => matches(device, filter)),
      )
    }
  }

  const hid = new Hid()
  // The same device is the same object for as long as it stays plugged in.
  const devices = new Map<string, Device>()
  const knownDevice = (facts: HidDeviceFacts) => {
    const device = devices.get(facts.id) ?? new Device(facts)
    devices.set(facts.id, device)
    return device
  }
  const dispatch = (target: Device | Hid, type: string, fields: object) => {
    const event = Object.assign(new Event(type), fields)
    const handler = (target as unknown as Record<string, unknown>)[`on${type}`]
    if (typeof handler === 'function') handler.call(target, event)
    target.dispatchEvent(event)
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
    const device = devices.get(id as string)
    const data = new DataView(new Uint8Array(bytes as number[]).buffer)
    if (device) dispatch(device, 'inputreport', { device, reportId: 0, data })
  })

  Object.defineProperty(navigator, 'hid', { value: hid, configurable: true })
}
