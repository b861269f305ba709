import { defer, fromEvent, merge, type Observable, startWith, switchMap } from 'rxjs'
import { findDeviceModelByProductId } from '#core/device-models/device-model.ts'
import type { ApduResponse } from '../apdu/apdu.ts'
import type { CommandResult } from '../commands/command.ts'
import { toKitError } from '../commands/command-errors.ts'
import { ConnectionError, OpeningConnectionError } from './connection-errors.ts'
import { createHidReplyReader, toHidFrames } from './hid-frames.ts'
import {
  type DeviceConnection,
  type DiscoveredDevice,
  readReply,
  type Transport,
  TransportId,
} from './transport.ts'
import type { HidEvent, HidReportEvent, WebHid, WebHidDevice } from './web-hid.ts'

/** Devices on USB, through the page's `navigator.hid`. */
export class WebHidTransport implements Transport {
  readonly id = TransportId.webHid
  private readonly hid: WebHid
  /** The interface names no device, but gives the same object for as long as it is plugged in. */
  private readonly ids = new WeakMap<WebHidDevice, string>()
  private readonly connected = new Set<WebHidDevice>()

  constructor(hid: WebHid) {
    this.hid = hid
  }

  listenToAvailableDevices(): Observable<DiscoveredDevice[]> {
    const changes = defer(() =>
      merge(fromEvent<HidEvent>(this.hid, 'connect'), fromEvent<HidEvent>(this.hid, 'disconnect')),
    )
    return changes.pipe(
      startWith(undefined),
      switchMap(async () => (await this.hid.getDevices()).flatMap(device => this.describe(device))),
    )
  }

  async connect({ id }: DiscoveredDevice, onDisconnect: () => void): Promise<DeviceConnection> {
    const device = (await this.hid.getDevices()).find(found => this.idOf(found) === id)
    if (!device) throw new ConnectionError('DeviceDisconnectedBeforeSendingApdu')
    if (this.connected.has(device)) throw new OpeningConnectionError('The device is in use')
    this.connected.add(device)
    try {
      // An object that outlived a restart of its device still calls itself open.
      if (device.opened) await device.close()
      await device.open()
    } catch (error) {
      this.connected.delete(device)
      throw new OpeningConnectionError(error)
    }
    return this.openConnection(device, onDisconnect)
  }

  private openConnection(device: WebHidDevice, onDisconnect: () => void): DeviceConnection {
    type Result = CommandResult<ApduResponse>
    type Exchange = {
      read(report: Uint8Array): Uint8Array | undefined
      settle(result: Result): void
    }
    let exchange: Exchange | undefined

    const finish = (result: Result) => {
      exchange?.settle(result)
      exchange = undefined
    }
    const onReport = ({ data }: HidReportEvent) => {
      try {
        const reply = exchange?.read(new Uint8Array(data.buffer, data.byteOffset, data.byteLength))
        if (reply) finish(readReply(reply))
      } catch (error) {
        finish({ error: toKitError(error) })
      }
    }
    const onUnplugged = (event: HidEvent) => {
      if (event.device === device) lose(new ConnectionError('DeviceDisconnectedWhileSendingError'))
    }
    const stop = (error: ConnectionError) => {
      events.unsubscribe()
      this.connected.delete(device)
      finish({ error })
    }
    const lose = (error: ConnectionError) => {
      if (!this.connected.has(device)) return
      stop(error)
      onDisconnect()
    }

    const events = fromEvent<HidReportEvent>(device, 'inputreport').subscribe(onReport)
    events.add(fromEvent<HidEvent>(this.hid, 'disconnect').subscribe(onUnplugged))

    return {
      exchange: async apdu => {
        if (!this.connected.has(device)) {
          return { error: new ConnectionError('DeviceDisconnectedBeforeSendingApdu') }
        }
        // A channel of its own keeps late reports of an earlier reply out of this one.
        const channel = Math.floor(Math.random() * 0x10000)
        const result = new Promise<Result>(settle => {
          exchange = { read: createHidReplyReader(channel), settle }
        })
        sendFrames(device, toHidFrames(channel, apdu)).catch(error =>
          lose(new ConnectionError('WebHidSendReportError', error)),
        )
        return result
      },
      close: async () => {
        if (!this.connected.has(device)) return
        stop(new ConnectionError('DisconnectError'))
        await device.close()
      },
    }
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

async function sendFrames(device: WebHidDevice, frames: Uint8Array[]): Promise<void> {
  const REPORT_ID = 0
  for (const frame of frames) await device.sendReport(REPORT_ID, new Uint8Array(frame))
}
