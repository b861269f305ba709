import type { Apdu } from '../apdu/apdu.ts'
import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import type { CommandResult, CommandSender } from './command.ts'
import { MalformedDeviceDataError } from './command-errors.ts'
import { defineCommand } from './define-command.ts'

/** One APDU of a request to a device app. The parameters are 0 and the data empty by default. */
export type AppApdu = Pick<Apdu, 'ins'> & Partial<Omit<Apdu, 'cla'>>

/** Sends the APDUs of one request, up to the first failure. `read` gets the reply to the last one. */
export async function sendAppRequest<Data>(
  device: CommandSender,
  cla: number,
  requests: AppApdu[],
  read: (reply: ApduParser) => Data,
): Promise<CommandResult<Data>> {
  const apdus = requests.map(request => toApdu(cla, request))
  const last = apdus.pop()
  if (!last) throw new MalformedDeviceDataError('Nothing to send')
  for (const apdu of apdus) {
    const result = await device.sendCommand(defineCommand({ name: 'part', apdu, read: () => null }))
    if ('error' in result) return result
  }
  return device.sendCommand(defineCommand({ name: 'last part', apdu: last, read }))
}

function toApdu(cla: number, { ins, p1 = 0, p2 = 0, data = new Uint8Array() }: AppApdu): Apdu {
  if (data.length > APDU_MAX_PAYLOAD) {
    throw new MalformedDeviceDataError(`${data.length} bytes do not fit one APDU`)
  }
  return { cla, ins, p1, p2, data }
}
