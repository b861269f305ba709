import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { TransportId } from '../transports/transport.ts'
import { getErrorKind } from './error-kind.ts'

/** A device that the wallet has met before. */
export type KnownDevice = {
  transport: TransportId
  deviceModelId: DeviceModelId
  id: string
  name: string | null
}

export type DiscoveredKnownDevice = {
  type: 'available' | 'not-available'
  knownDevice: KnownDevice
  onSelect(): void
}

type ConnectionFailure = { type: 'Unknown'; cause: unknown }

export type ConnectDeviceState =
  | { type: 'Loading' }
  | { type: 'NoKnownDevice' }
  | { type: 'Discovering'; devices: DiscoveredKnownDevice[] }
  | { type: 'WaitingForSelectedDevice'; device: KnownDevice }
  | { type: 'Connecting'; device: KnownDevice }
  | { type: 'Connected' }
  | {
      type: 'DiscoveryError'
      error: ConnectionFailure & { transportId?: TransportId }
      retry?(): void
    }
  | { type: 'ConnectionError'; device: KnownDevice; error: ConnectionFailure; retry(): void }
  | { type: 'UnknownError'; error: unknown }

/** For reports; states that are no failure give nothing. */
export function classifyConnectDeviceFailure<Label>(
  state: ConnectDeviceState,
  toTransportLabel: (transport: TransportId | undefined) => Label,
) {
  switch (state.type) {
    case 'DiscoveryError':
      return {
        failureType: 'DiscoveryError',
        countsAsFailure: state.retry === undefined,
        subError: getErrorKind(state.error.cause),
        transport: toTransportLabel(state.error.transportId),
      }
    case 'ConnectionError':
      return {
        failureType: 'ConnectionError',
        countsAsFailure: state.error.type === 'Unknown',
        subError: getErrorKind(state.error.cause),
        modelId: state.device.deviceModelId,
        transport: toTransportLabel(state.device.transport),
      }
    case 'UnknownError':
      return {
        failureType: 'ConnectDeviceUnknownError',
        countsAsFailure: true,
        subError: getErrorKind(state.error),
      }
    default:
      return undefined
  }
}
