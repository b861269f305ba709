import { fromEvent, merge, type Observable, startWith, switchMap } from 'rxjs'
import { findDeviceModelByProductId } from '#core/device-models/device-model.ts'
import { ConnectionError, OpeningConnectionError } from './connection-errors.ts'
import { createHidConnection } from './hid-connection.ts'
import {
  type DeviceConnection,
  type DiscoveredDevice,
  type Transport,
  TransportId,
} from './transport.ts'
import type { WebHid, WebHidDevice } from './web-hid.ts'

/** Devices on USB, through the page's `navigator.hid`. */
export class WebHidTransport implements Transport {
  readonly id = TransportId.webHid
  private readonly hid: WebHid
  private readonly ids = new WeakMap<WebHidDevice, string>()
  private readonly inUse = new Set<WebHidDevice>()

  constructor(hid: WebHid) {
    this.hid = hid
  }

  listenToAvailableDevices(): Observable<DiscoveredDevice[]> {
    return merge(fromEvent(this.hid, 'connect'), fromEvent(this.hid, 'disconnect')).pipe(
      startWith(undefined),
      switchMap(async () => (await this.hid.getDevices()).flatMap(device => this.describe(device))),
    )
  }

  async connect({ id }: DiscoveredDevice, onDisconnect: () => void): Promise<DeviceConnection> {
    const device = (await this.hid.getDevices()).find(found => this.idOf(found) === id)
    if (!device) throw new ConnectionError('DeviceDisconnectedBeforeSendingApdu')
    if (this.inUse.has(device)) throw new OpeningConnectionError('The device is in use')
    this.inUse.add(device)
    const release = () => this.inUse.delete(device)
    try {
      // An object that outlived a restart of its device still calls itself open.
      if (device.opened) await device.close()
      await device.open()
    } catch (error) {
      release()
      throw new OpeningConnectionError(error)
    }
    const connection = createHidConnection(this.hid, device, () => {
      release()
      onDisconnect()
    })
    return { ...connection, close: () => connection.close().finally(release) }
  }

  private describe(device: WebHidDevice): DiscoveredDevice[] {
    const model = findDeviceModelByProductId(device.productId)
    if (!model) return []
    const name = device.productName || model.productName
    return [{ id: this.idOf(device), transport: this.id, type: 'USB', modelId: model.id, name }]
  }

  private idOf(device: WebHidDevice): string {
    const id = this.ids.get(device) ?? crypto.randomUUID()
    this.ids.set(device, id)
    return id
  }
}
