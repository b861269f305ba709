import { bytesToHex } from '@noble/hashes/utils.js'
import { BehaviorSubject, map, type Observable, Subscription, skipWhile } from 'rxjs'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { readHex } from '#core/encoding/hex.ts'
import { ConnectionError } from './connection-errors.ts'
import {
  type DeviceConnection,
  type DiscoveredDevice,
  readReply,
  type Transport,
  TransportId,
} from './transport.ts'

/** APDU in, reply with its status word out, both as lower-case hexadecimal text. */
export type ApduScript = (apdu: string) => string | Promise<string>

/** For tests: a device that answers by a script, and that a test can unplug. */
export class ScriptedDevice implements Transport {
  readonly id = TransportId.mockServer
  readonly received: string[] = []
  private readonly answer: ApduScript
  private readonly modelId: DeviceModelId
  /** Counts how often it was plugged in; nothing while it is not. */
  private readonly plugged = new BehaviorSubject<number | undefined>(1)
  private plugs = 1
  private isExchanging = false

  constructor(answer: ApduScript, modelId: DeviceModelId = 'pelloB') {
    this.answer = answer
    this.modelId = modelId
  }

  unplug(): void {
    this.plugged.next(undefined)
  }

  plug(): void {
    this.plugged.next(++this.plugs)
  }

  listenToAvailableDevices(): Observable<DiscoveredDevice[]> {
    return this.plugged.pipe(map(plug => (plug === undefined ? [] : [this.describe(plug)])))
  }

  async connect(device: DiscoveredDevice, onDisconnect: () => void): Promise<DeviceConnection> {
    const isThere = () => device.id === `scripted-${this.plugged.value}`
    if (!isThere()) throw new ConnectionError('DeviceDisconnectedBeforeSendingApdu')
    const presence = new Subscription()
    const lost = new Promise<{ error: ConnectionError }>(resolve => {
      const error = new ConnectionError('DeviceDisconnectedWhileSendingError')
      presence.add(() => resolve({ error }))
    })
    presence.add(
      this.plugged.pipe(skipWhile(isThere)).subscribe(() => {
        presence.unsubscribe()
        onDisconnect()
      }),
    )
    return {
      exchange: apdu => Promise.race([this.exchange(apdu), lost]),
      close: async () => presence.unsubscribe(),
    }
  }

  private async exchange(apdu: Uint8Array) {
    if (this.isExchanging) throw new Error('Two exchanges at the same time')
    this.isExchanging = true
    try {
      const request = bytesToHex(apdu)
      this.received.push(request)
      return readReply(readHex(await this.answer(request)) ?? new Uint8Array())
    } finally {
      this.isExchanging = false
    }
  }

  private describe(plug: number): DiscoveredDevice {
    const id = `scripted-${plug}`
    return { id, transport: this.id, type: 'MOCK', modelId: this.modelId, name: 'Scripted' }
  }
}
