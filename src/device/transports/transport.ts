import type { Observable } from 'rxjs'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { type ApduResponse, decodeApduResponse } from '../apdu/apdu.ts'
import type { CommandResult } from '../commands/command.ts'
import { InvalidDeviceResponseError } from '../commands/command-errors.ts'

export type TransportId = (typeof TransportId)[keyof typeof TransportId]
export const TransportId = {
  webHid: 'WEB-HID',
  emulator: 'EMULATOR',
  mockServer: 'MOCK-SERVER',
} as const

export const usbHidTransportId = TransportId.webHid

/** A device that a transport sees, connected or not. */
export type DiscoveredDevice = {
  /** May change when the device restarts: no device tells its serial number. */
  id: string
  transport: TransportId
  type: 'USB' | 'MOCK'
  modelId: DeviceModelId
  name: string
}

export type DeviceConnection = {
  /** One at a time. Resolves to an error at the latest when the device disconnects. */
  exchange(apdu: Uint8Array): Promise<CommandResult<ApduResponse>>
  close(): Promise<void>
}

export type Transport = {
  readonly id: TransportId
  /** The devices that are there now, again at every change. */
  listenToAvailableDevices(): Observable<DiscoveredDevice[]>
  /** Rejects with a kit error. `onDisconnect` is called at most once, and not after `close`. */
  connect(device: DiscoveredDevice, onDisconnect: () => void): Promise<DeviceConnection>
}

export function readReply(reply: Uint8Array): CommandResult<ApduResponse> {
  const data = decodeApduResponse(reply)
  return data ? { data } : { error: new InvalidDeviceResponseError('The reply has no status word') }
}
