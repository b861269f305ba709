import { isDeviceNameChangeSupported } from '#core/device-models/device-model.ts'
import { unverifiedInstructions } from '../commands/os-instructions.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import { getOpenDevice } from './device-job.ts'
import { requestSystem, UNKNOWN_REQUEST } from './system-request.ts'

/** The name that the user gave the device. Only some models have one. */
export async function readDeviceName(transport: DmkTransportAdapter): Promise<string | undefined> {
  if (!isDeviceNameChangeSupported(getOpenDevice(transport).modelId)) return undefined
  const { getDeviceName } = unverifiedInstructions
  const { data } = await requestSystem(transport, getDeviceName, undefined, UNKNOWN_REQUEST)
  return new TextDecoder().decode(data) || undefined
}
