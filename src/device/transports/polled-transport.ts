import {
  distinctUntilChanged,
  exhaustMap,
  map,
  type Observable,
  shareReplay,
  skipWhile,
  timer,
} from 'rxjs'
import { ConnectionError } from './connection-errors.ts'
import {
  type DeviceConnection,
  type DiscoveredDevice,
  readReply,
  type Transport,
  type TransportId,
} from './transport.ts'

/** Simulated devices behind a server that only answers and never reports by itself. */
export type DeviceServer = {
  listDevices(): Promise<Pick<DiscoveredDevice, 'id' | 'modelId' | 'name'>[]>
  /** Rejects when the device is gone. */
  exchange(deviceId: string, apdu: Uint8Array): Promise<Uint8Array>
}

const POLLING_INTERVAL = 500

export class PolledTransport implements Transport {
  readonly id: TransportId
  private readonly server: DeviceServer
  private readonly devices: Observable<DiscoveredDevice[]>

  constructor(id: TransportId, server: DeviceServer) {
    this.id = id
    this.server = server
    this.devices = timer(0, POLLING_INTERVAL).pipe(
      // A server that is not there has no devices; it may come later.
      exhaustMap(() => this.listDevices().catch(() => [])),
      map(devices => devices.map(device => ({ ...device, transport: id, type: 'MOCK' as const }))),
      distinctUntilChanged((before, now) => JSON.stringify(before) === JSON.stringify(now)),
      shareReplay({ bufferSize: 1, refCount: true }),
    )
  }

  listenToAvailableDevices(): Observable<DiscoveredDevice[]> {
    return this.devices
  }

  async connect({ id }: DiscoveredDevice, onDisconnect: () => void): Promise<DeviceConnection> {
    const isThere = async () => (await this.listDevices()).some(device => device.id === id)
    if (!(await isThere().catch(() => false))) {
      throw new ConnectionError('DeviceDisconnectedBeforeSendingApdu')
    }
    return this.openConnection(id, onDisconnect)
  }

  /** On a busy machine an answer may get lost. That alone must not take a device from its user. */
  private listDevices() {
    return this.server.listDevices().catch(() => this.server.listDevices())
  }

  private openConnection(id: string, onDisconnect: () => void): DeviceConnection {
    const end = new AbortController()
    const stop = () => {
      presence.unsubscribe()
      end.abort()
    }
    const lose = () => {
      if (end.signal.aborted) return
      stop()
      onDisconnect()
    }
    const ended = new Promise<{ error: ConnectionError }>(resolve => {
      const error = new ConnectionError('DeviceDisconnectedWhileSendingError')
      end.signal.addEventListener('abort', () => resolve({ error }))
    })
    const isListed = (devices: DiscoveredDevice[]) => devices.some(device => device.id === id)
    // The first list may be older than this connection.
    const presence = this.devices
      .pipe(skipWhile(devices => !isListed(devices)))
      .subscribe(devices => {
        if (!isListed(devices)) lose()
      })
    return {
      exchange: apdu => {
        const answered = this.server.exchange(id, apdu).then(readReply, error => {
          lose()
          return { error: new ConnectionError('DeviceDisconnectedWhileSendingError', error) }
        })
        return Promise.race([answered, ended])
      },
      close: async () => stop(),
    }
  }
}
