import { StatusCodes } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { Instruction } from '../commands/os-instructions.ts'
import { readStatus } from '../older-transport/legacy-transport.ts'

/** Requests that real firmware may not know, or not yet. */
export const UNKNOWN_REQUEST: number[] = [
  StatusCodes.UNKNOWN_APDU,
  StatusCodes.INS_NOT_SUPPORTED,
  StatusCodes.INVALID_INS,
]

type Reply = { status: number; data: Uint8Array }

/** Fails for every status but success and the ones that the caller explains itself. */
export async function requestSystem(
  transport: DeviceTransport,
  { cla, ins, p1, p2 }: Instruction,
  data?: Uint8Array,
  explained: number[] = [],
): Promise<Reply> {
  const accepted = [StatusCodes.OK, ...explained]
  const reply = await transport.send(cla, ins, p1, p2, data, accepted)
  return { status: readStatus(reply), data: reply.slice(0, -2) }
}
