import { sendRequest } from '#coins/bitcoin/device-app/legacy/device-requests.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ZcashInstruction } from './app-codes.ts'

/** The version stands after two bytes, in which older apps of the family tell what they can do. */
export async function getAppConfig(transport: DeviceTransport): Promise<{ version: string }> {
  const request = { data: new Uint8Array() }
  const reply = await sendRequest(transport, ZcashInstruction.GET_APP_CONFIG, request)
  if (reply.length < 5) throw new TransportError('Cannot extract version')
  return { version: reply.slice(2, 5).join('.') }
}
