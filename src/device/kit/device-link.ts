import {
  exhaustMap,
  filter,
  firstValueFrom,
  map,
  merge,
  Observable,
  retry,
  Subject,
  take,
  takeUntil,
  timer,
} from 'rxjs'
import type { ApduResponse } from '../apdu/apdu.ts'
import type { CommandResult } from '../commands/command.ts'
import { ConnectionError } from '../transports/connection-errors.ts'
import type { DeviceConnection, DiscoveredDevice, Transport } from '../transports/transport.ts'

/** A device restarts its USB side when it opens or closes an app: it is soon back. */
export const RECONNECTION_WINDOW = 6000
const RETRY_INTERVAL = 300

export type LinkEvent = 'lost' | 'back' | 'gone'

/** A connection that outlives the short absences of its device. */
export class DeviceLink {
  device: DiscoveredDevice
  private readonly transport: Transport
  private readonly report: (event: LinkEvent) => void
  private readonly closed = new Subject<void>()
  /** Pending while the device is away, and nothing once it is gone for good. */
  private connection: Promise<DeviceConnection | undefined> = Promise.resolve(undefined)

  constructor(transport: Transport, device: DiscoveredDevice, report: (event: LinkEvent) => void) {
    this.transport = transport
    this.device = device
    this.report = report
  }

  /** Rejects with a kit error when the device cannot be opened now. */
  async open(): Promise<void> {
    this.connection = this.transport.connect(this.device, this.reconnect)
    await this.connection
  }

  async exchange(apdu: Uint8Array): Promise<CommandResult<ApduResponse>> {
    const connection = await this.connection
    if (connection) return connection.exchange(apdu)
    return { error: new ConnectionError('DeviceDisconnectedBeforeSendingApdu') }
  }

  async close(): Promise<void> {
    this.closed.next()
    const connection = await this.connection
    this.connection = Promise.resolve(undefined)
    await connection?.close()
  }

  private readonly reconnect = (): void => {
    this.report('lost')
    const returned = this.transport.listenToAvailableDevices().pipe(
      map(devices => devices.find(({ modelId }) => modelId === this.device.modelId)),
      filter(device => device !== undefined),
      exhaustMap(device => this.connect(device)),
      retry({ delay: RETRY_INTERVAL }),
      take(1),
      takeUntil(merge(timer(RECONNECTION_WINDOW), this.closed)),
    )
    this.connection = firstValueFrom(returned, { defaultValue: undefined }).then(connection => {
      this.report(connection ? 'back' : 'gone')
      return connection
    })
  }

  private connect(device: DiscoveredDevice): Observable<DeviceConnection> {
    return new Observable(observer => {
      this.transport.connect(device, this.reconnect).then(
        connection => {
          if (observer.closed) return void connection.close()
          this.device = device
          observer.next(connection)
          observer.complete()
        },
        error => observer.error(error),
      )
    })
  }
}
