import { bytesToHex } from '@noble/hashes/utils.js'
import { BehaviorSubject, type Observable } from 'rxjs'
import { JobQueue } from '#core/async/job-queue.ts'
import { log } from '#core/log/log.ts'
import { type ApduResponse, encodeApdu } from '../apdu/apdu.ts'
import {
  type AppAndVersion,
  getAppAndVersionCommand,
  isDashboardName,
} from '../commands/app-and-version.ts'
import type { Command, CommandResult } from '../commands/command.ts'
import { toKitError } from '../commands/command-errors.ts'
import type { DiscoveredDevice, Transport } from '../transports/transport.ts'
import { DeviceLink, type LinkEvent } from './device-link.ts'
import type { LoggerFactory } from './logger.ts'
import { type RunningJob, runSessionJob } from './run-session-job.ts'
import type { DeviceSessionAccess, SessionJob } from './session-access.ts'
import { startSessionRefresher } from './session-refresher.ts'
import { type DeviceSessionState, DeviceSessionStateType, DeviceStatus } from './session-state.ts'

/** Milliseconds without an answer after which the device counts as busy, mostly with its user. */
const BUSY_AFTER = 800
const LOCKED = '5515'

/** All traffic with one device: one exchange at a time, whoever asks for it. */
export class DeviceSession {
  readonly id = crypto.randomUUID()
  private readonly link: DeviceLink
  private readonly intents = new JobQueue()
  private readonly reservations = new JobQueue()
  private readonly state: BehaviorSubject<DeviceSessionState>
  private stopRefresher = () => {}

  constructor(transport: Transport, device: DiscoveredDevice) {
    this.link = new DeviceLink(transport, device, event => this.onLinkEvent(event))
    this.state = new BehaviorSubject<DeviceSessionState>({
      sessionStateType: DeviceSessionStateType.Connected,
      deviceStatus: DeviceStatus.CONNECTED,
      deviceModelId: device.modelId,
      deviceName: device.name,
    })
  }

  get device(): DiscoveredDevice {
    return this.link.device
  }

  /** The device restarts, or was unplugged a moment ago. */
  get isAway(): boolean {
    return this.state.value.deviceStatus === DeviceStatus.NOT_CONNECTED
  }

  get isReserved(): boolean {
    return !this.reservations.isIdle
  }

  /** Completes when the session ends. */
  get states(): Observable<DeviceSessionState> {
    return this.state.asObservable()
  }

  /** Rejects with a kit error when the device cannot be opened. */
  async open(): Promise<void> {
    await this.link.open()
    this.stopRefresher = startSessionRefresher({
      modelId: this.device.modelId,
      isIdle: () => this.intents.isIdle && this.reservations.isIdle,
      ping: () => this.sendCommand(getAppAndVersionCommand),
    })
  }

  async close(): Promise<void> {
    this.end()
    await this.link.close()
  }

  sendCommand<Data>(command: Command<Data>): Promise<CommandResult<Data>> {
    return this.intents.run(() => this.exchangeCommand(command))
  }

  sendApdu(apdu: Uint8Array): Promise<CommandResult<ApduResponse>> {
    return this.intents.run(() => this.exchange(apdu))
  }

  run<State>(job: SessionJob<State>, createLogger: LoggerFactory): RunningJob<State> {
    const access: DeviceSessionAccess = {
      sendCommand: command => this.exchangeCommand(command),
      sendApdu: apdu => this.exchange(apdu),
      getDeviceModel: () => ({ id: this.device.modelId }),
      getDeviceSessionState: () => this.state.value,
    }
    return runSessionJob(job, this.intents, access, createLogger)
  }

  reserve<Result>(job: () => Promise<Result>): Promise<Result> {
    return this.reservations.run(job)
  }

  private async exchangeCommand<Data>(command: Command<Data>): Promise<CommandResult<Data>> {
    try {
      const reply = await this.exchange(encodeApdu(command.getApdu()))
      if ('error' in reply) return reply
      const result = command.parseResponse(reply.data, this.device.modelId)
      if (Object.is(command, getAppAndVersionCommand) && 'data' in result) {
        this.setRunningApp(result.data as AppAndVersion)
      }
      return result
    } catch (error) {
      return { error: toKitError(error) }
    }
  }

  private async exchange(apdu: Uint8Array): Promise<CommandResult<ApduResponse>> {
    log('apdu', `=> ${bytesToHex(apdu)}`)
    const busyTimer = setTimeout(() => this.setStatus(DeviceStatus.BUSY), BUSY_AFTER)
    const reply = await this.link.exchange(apdu)
    clearTimeout(busyTimer)
    log('apdu', `<= ${describeReply(reply)}`)
    const isLocked = 'data' in reply && bytesToHex(reply.data.statusCode) === LOCKED
    this.setStatus(isLocked ? DeviceStatus.LOCKED : DeviceStatus.CONNECTED)
    return reply
  }

  /** Only the link knows whether the device is there. */
  private setStatus(deviceStatus: DeviceStatus): void {
    if (!this.isAway) this.update({ deviceStatus })
  }

  /** On its dashboard the device names its system as the app: the way to learn its firmware. */
  private setRunningApp({ name, version }: AppAndVersion): void {
    const currentApp = { name, version }
    this.update(
      isDashboardName(name)
        ? {
            currentApp,
            sessionStateType: DeviceSessionStateType.Ready,
            firmwareVersion: { os: version },
          }
        : { currentApp },
    )
  }

  private onLinkEvent(event: LinkEvent): void {
    const deviceStatus = event === 'back' ? DeviceStatus.CONNECTED : DeviceStatus.NOT_CONNECTED
    this.update({ deviceStatus, currentApp: undefined })
    if (event === 'gone') this.end()
  }

  private update(patch: Partial<DeviceSessionState>): void {
    const state = { ...this.state.value, ...patch }
    if (JSON.stringify(state) !== JSON.stringify(this.state.value)) this.state.next(state)
  }

  private end(): void {
    this.stopRefresher()
    this.update({ deviceStatus: DeviceStatus.NOT_CONNECTED })
    this.state.complete()
  }
}

function describeReply(reply: CommandResult<ApduResponse>): string {
  if ('error' in reply) return String(reply.error)
  return bytesToHex(reply.data.data) + bytesToHex(reply.data.statusCode)
}
