import { StatusCodes } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { Instruction } from '../commands/os-instructions.ts'
import { readStatus } from '../device-access/legacy-transport.ts'

/** How a device says that what runs on it does not know a request. */
export const UNKNOWN_REQUEST: number[] = [
  StatusCodes.CLA_NOT_SUPPORTED,
  StatusCodes.INVALID_CLA,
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
