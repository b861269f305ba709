import { catchError, filter, map, Observable, of, Subject, take, takeUntil } from 'rxjs'
import { createEventStream, type EventStreamTools } from '#core/async/event-stream.ts'
import { type DeviceModelId, kitDeviceModelMap } from '#core/device-models/device-model.ts'
import { log } from '#core/log/log.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { type DiscoveredDevice, TransportId } from '../transports/transport.ts'
import type { ConnectDeviceState, KnownDevice } from './connect-device-state.ts'

export type DeviceConnectionResult = {
  dmk: DeviceManagementKit
  /** Whoever gets it calls `dmk.disconnect` when the work on the device is over. */
  sessionId: string
  connectedDevice: { modelId: DeviceModelId; type: DiscoveredDevice['type'] }
  compatDeviceName: string
}

type Options = {
  knownDevices: KnownDevice[]
  /** Every model when empty. */
  acceptedDeviceModelIds: DeviceModelId[]
  dmk: DeviceManagementKit
  onConnected(result: DeviceConnectionResult): void
  /** Devices of the mock server then stand in for known ones of their model. */
  mockServerTransportEnabled?: boolean
}

type Tools = EventStreamTools<ConnectDeviceState>

/** Lets the user choose a device, waits for it where needed, and opens a session with it. */
export function connectDeviceUseCase(options: Options): Observable<ConnectDeviceState> {
  return createEventStream<ConnectDeviceState>(tools => connectDevice(options, tools)).pipe(
    catchError(error => {
      const message = 'unexpected error escaped the connect device state machine'
      log('connectDeviceUseCase', message, { error })
      return of<ConnectDeviceState>({ type: 'UnknownError', error })
    }),
  )
}

async function connectDevice(options: Options, tools: Tools): Promise<void> {
  const { dmk, acceptedDeviceModelIds: accepted } = options
  const isAccepted = (model: DeviceModelId) => accepted.length === 0 || accepted.includes(model)

  tools.emit({ type: 'Loading' })
  const [inUse, ...others] = dmk.listConnectedDevices()
  if (inUse && others.length === 0 && isAccepted(inUse.modelId)) {
    return reportConnected(options, tools, inUse, await tools.follow(openSession(dmk, inUse)))
  }
  const knownDevices = options.knownDevices.filter(known => isAccepted(known.deviceModelId))
  if (knownDevices.length === 0) return tools.emit({ type: 'NoKnownDevice' })

  const known = await chooseDevice({ ...options, knownDevices }, tools)
  while (true) {
    const device = await waitForDevice(known, options, tools)
    tools.emit({ type: 'Connecting', device: known })
    const result = await tools.follow(openSession(dmk, device)).catch(toFailure)
    if (typeof result === 'string') return reportConnected(options, tools, device, result)
    await new Promise<void>(retry =>
      tools.emit({ type: 'ConnectionError', device: known, error: result, retry }),
    )
  }
}

const toFailure = (cause: unknown) => ({ type: 'Unknown', cause }) as const

function reportConnected(
  { dmk, onConnected }: Options,
  { emit }: Tools,
  { modelId, type, name }: DiscoveredDevice,
  sessionId: string,
): void {
  emit({ type: 'Connected' })
  const connectedDevice = { modelId: kitDeviceModelMap[modelId], type }
  onConnected({ dmk, sessionId, connectedDevice, compatDeviceName: name })
}

async function chooseDevice(options: Options, { emit, follow }: Tools): Promise<KnownDevice> {
  const choice = new Subject<void>()
  let chosen: KnownDevice | undefined
  while (!chosen) {
    try {
      const available = options.dmk.listenToAvailableDevices().pipe(takeUntil(choice))
      await follow(available, found =>
        emit({
          type: 'Discovering',
          devices: options.knownDevices.map(knownDevice => ({
            type: found.some(isKnownAs(knownDevice, options)) ? 'available' : 'not-available',
            knownDevice,
            onSelect: () => {
              chosen = knownDevice
              choice.next()
            },
          })),
        }),
      )
    } catch (cause) {
      const error = toFailure(cause)
      await new Promise<void>(retry => emit({ type: 'DiscoveryError', error, retry }))
    }
  }
  return chosen
}

async function waitForDevice(
  known: KnownDevice,
  options: Options,
  { emit, follow }: Tools,
): Promise<DiscoveredDevice> {
  const available = options.dmk
    .listenToAvailableDevices()
    .pipe(map(found => found.find(isKnownAs(known, options))))
  return follow(
    available.pipe(
      filter(device => {
        if (!device) emit({ type: 'WaitingForSelectedDevice', device: known })
        return device !== undefined
      }),
      take(1),
    ),
  )
}

/** The wallet knows models, not single devices: their ids do not last. */
function isKnownAs(
  { deviceModelId, transport }: KnownDevice,
  { mockServerTransportEnabled }: Pick<Options, 'mockServerTransportEnabled'>,
) {
  return (device: DiscoveredDevice) =>
    device.modelId === deviceModelId &&
    (device.transport === transport ||
      (mockServerTransportEnabled === true && device.transport === TransportId.mockServer))
}

/** Who leaves while the device is being opened gets no session, and leaves none behind. */
function openSession(dmk: DeviceManagementKit, device: DiscoveredDevice): Observable<string> {
  return new Observable(subscriber => {
    dmk.connect(device).then(
      sessionId => {
        if (subscriber.closed) return void dmk.disconnect({ sessionId })
        subscriber.next(sessionId)
        subscriber.complete()
      },
      error => subscriber.error(error),
    )
  })
}
