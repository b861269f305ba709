import type { Observable } from 'rxjs'
import { createEventStream, type EventStreamTools } from '#core/async/event-stream.ts'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import type { OpenDeviceOptions } from '../device-access/open-device.ts'
import { withDevice } from '../device-access/with-device.ts'
import type { ConnectedDevice } from '../kit/device-management-kit.ts'

/** What steps on an open device may tell; screens turn it into prompts. */
export type DeviceStepEvent =
  /** The device takes unusually long: mostly it shows something that it wants answered first. */
  | { type: 'unresponsiveDevice' }
  | { type: 'lockedDevice' }
  /** An app is open that has to be left first. */
  | { type: 'appDetected' }
  | { type: 'ask-open-app'; appName: string }
  | { type: 'device-permission-requested' }
  | { type: 'device-permission-granted' }

export type DeviceJobTools<Event> = EventStreamTools<Event> & { transport: DmkTransportAdapter }
export type DeviceStepTools = DeviceJobTools<DeviceStepEvent>

export type DeviceTarget = { deviceId: string; deviceName?: string | null }

/** Steps that have the device to themselves until they end or their subscriber leaves. */
export function runDeviceJob<Event>(
  { deviceId, deviceName }: DeviceTarget,
  work: (tools: DeviceJobTools<Event>) => Promise<void>,
  options?: OpenDeviceOptions,
): Observable<Event> {
  return withDevice(deviceId, { matchDeviceByName: deviceName ?? undefined, ...options })(
    transport => createEventStream(tools => work({ ...tools, transport })),
  )
}

/** The device behind the transport. It has another id after each restart. */
export function getOpenDevice({ dmk, sessionId }: DmkTransportAdapter): ConnectedDevice {
  const device = dmk.listConnectedDevices().find(open => open.sessionId === sessionId)
  if (!device) throw new DisconnectedDeviceDuringOperation()
  return device
}
