import type { Apdu } from '../apdu/apdu.ts'
import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import type { CommandResult, CommandSender } from './command.ts'
import { MalformedDeviceDataError, toKitError } from './command-errors.ts'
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

/** What a device app is asked, and how its last reply is read. */
export type AppRequest<Data> = { apdus: AppApdu[]; read(reply: ApduParser): Data }

/** The two ways to ask one app, for signers that send it many different things. */
export function createAppRequests(cla: number) {
  /** What cannot be sent is a failure like what the app refuses. */
  async function ask<Data>(
    device: CommandSender,
    { apdus, read }: AppRequest<Data>,
  ): Promise<CommandResult<Data>> {
    try {
      return await sendAppRequest(device, cla, apdus, read)
    } catch (error) {
      return { error: toKitError(error) }
    }
  }

  /** For steps that everything after them needs: a failure is thrown. */
  async function need<Data>(device: CommandSender, request: AppRequest<Data>): Promise<Data> {
    const result = await ask(device, request)
    if ('error' in result) throw result.error
    return result.data
  }

  return { ask, need }
}
