import {
  BehaviorSubject,
  catchError,
  combineLatest,
  map,
  type Observable,
  of,
  switchMap,
  throwError,
} from 'rxjs'
import type { ApduResponse } from '../apdu/apdu.ts'
import type { Command, CommandResult } from '../commands/command.ts'
import { ConnectionError, OpeningConnectionError } from '../transports/connection-errors.ts'
import type { DiscoveredDevice, Transport } from '../transports/transport.ts'
import { DeviceSession } from './device-session.ts'
import { createLogger, type LoggerFactory } from './logger.ts'
import type { RunningJob } from './run-session-job.ts'
import type { SessionJob } from './session-access.ts'
import type { DeviceSessionState } from './session-state.ts'

type InSession = { sessionId: string }
type OpenSession = { session: DeviceSession; opened: Promise<void>; users: number }

export type ConnectedDevice = DiscoveredDevice & InSession

/** The devices around, and the sessions with those in use. */
export class DeviceManagementKit {
  private readonly transports = new BehaviorSubject<readonly Transport[]>([])
  private readonly sessions = new Map<string, OpenSession>()
  private readonly loggerFactory: LoggerFactory

  constructor({ loggerFactory = createLogger }: { loggerFactory?: LoggerFactory } = {}) {
    this.loggerFactory = loggerFactory
  }

  addTransport(transport: Transport): void {
    this.transports.next([...this.transports.value, transport])
  }

  /** Every device that is plugged in, connected or not; again at every change. */
  listenToAvailableDevices(): Observable<DiscoveredDevice[]> {
    return this.transports.pipe(
      switchMap(transports =>
        transports.length === 0
          ? of([])
          : combineLatest(transports.map(transport => this.listDevicesOf(transport))),
      ),
      map(lists => lists.flat()),
    )
  }

  listConnectedDevices(): ConnectedDevice[] {
    return [...this.sessions].map(([sessionId, { session }]) => ({ ...session.device, sessionId }))
  }

  /**
   * Opens a session, or joins the one that the device already has. Each call needs its
   * `disconnect`: the session closes with its last user. Rejects with a kit error.
   */
  async connect(device: DiscoveredDevice): Promise<string> {
    const open = this.findSession(device) ?? this.openSession(device)
    open.users++
    await open.opened
    return open.session.id
  }

  async disconnect({ sessionId }: InSession): Promise<void> {
    const open = this.sessions.get(sessionId)
    if (!open || --open.users > 0) return
    this.sessions.delete(sessionId)
    await open.session.close()
  }

  /** Completes when the session ends; fails at once when there is none. */
  getDeviceSessionState({ sessionId }: InSession): Observable<DeviceSessionState> {
    const session = this.sessions.get(sessionId)?.session
    return session?.states ?? throwError(() => new ConnectionError('DeviceSessionNotFound'))
  }

  async sendCommand<Data>({
    sessionId,
    command,
  }: InSession & { command: Command<Data> }): Promise<CommandResult<Data>> {
    const session = this.sessions.get(sessionId)?.session
    return session?.sendCommand(command) ?? sessionNotFound()
  }

  async sendApdu({
    sessionId,
    apdu,
  }: InSession & { apdu: Uint8Array }): Promise<CommandResult<ApduResponse>> {
    const session = this.sessions.get(sessionId)?.session
    return session?.sendApdu(apdu) ?? sessionNotFound()
  }

  /** Starts the action as soon as the session's intent queue lets it in. */
  executeDeviceAction<State>({
    sessionId,
    deviceAction,
  }: InSession & { deviceAction: SessionJob<State> }): RunningJob<State> {
    const session = this.sessions.get(sessionId)?.session
    if (session) return session.run(deviceAction, this.loggerFactory)
    const error = new ConnectionError('DeviceSessionNotFound')
    return { observable: throwError(() => error), cancel: () => {} }
  }

  /**
   * For older jobs, which send their APDUs one by one: they run one after the other, and no ping
   * comes between their exchanges.
   */
  async reserve<Result>({
    sessionId,
    job,
  }: InSession & { job: () => Promise<Result> }): Promise<Result> {
    const session = this.sessions.get(sessionId)?.session
    if (!session) throw new ConnectionError('DeviceSessionNotFound')
    return session.reserve(job)
  }

  /** Whether an older job runs on some device, or waits for its turn. */
  get isReserved(): boolean {
    return [...this.sessions.values()].some(({ session }) => session.isReserved)
  }

  getLoggerFactory(): LoggerFactory {
    return this.loggerFactory
  }

  /** One transport that fails leaves the others their devices. */
  private listDevicesOf(transport: Transport): Observable<DiscoveredDevice[]> {
    return transport.listenToAvailableDevices().pipe(
      catchError(error => {
        this.loggerFactory([transport.id]).error('Listing devices failed', { data: error })
        return of([])
      }),
    )
  }

  private findSession({ id, transport, modelId }: DiscoveredDevice): OpenSession | undefined {
    return [...this.sessions.values()].find(({ session: { device, isAway } }) =>
      isAway ? device.transport === transport && device.modelId === modelId : device.id === id,
    )
  }

  private openSession(device: DiscoveredDevice): OpenSession {
    const transport = this.transports.value.find(({ id }) => id === device.transport)
    if (!transport) throw new OpeningConnectionError(`No transport ${device.transport}`)
    const session = new DeviceSession(transport, device)
    const open = { session, opened: session.open(), users: 0 }
    this.sessions.set(session.id, open)
    open.opened.catch(() => this.sessions.delete(session.id))
    session.states.subscribe({ complete: () => this.sessions.delete(session.id) })
    return open
  }
}

function sessionNotFound(): { error: ConnectionError } {
  return { error: new ConnectionError('DeviceSessionNotFound') }
}
