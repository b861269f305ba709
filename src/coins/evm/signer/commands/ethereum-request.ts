import { concatBytes } from '@noble/hashes/utils.js'
import { type Hex, numberToBytes } from 'viem'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { toHexaString } from '#device/apdu/hex.ts'
import { type AppApdu, sendAppRequest } from '#device/commands/app-request.ts'
import type { CommandResult, CommandSender } from '#device/commands/command.ts'
import { toKitError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'

/** What the Ethereum app is sent, and how its last reply is read. */
export type EthereumRequest<Data> = { apdus: AppApdu[]; read(reply: ApduParser): Data }

/** What cannot be sent is a failure like what the app refuses. */
export async function askEthereumApp<Data>(
  device: CommandSender,
  { apdus, read }: EthereumRequest<Data>,
): Promise<CommandResult<Data>> {
  try {
    return await sendAppRequest(device, 0xe0, apdus, read)
  } catch (error) {
    return { error: toKitError(error) }
  }
}

/** For steps that everything after them needs: a failure is thrown. */
export async function needFromApp<Data>(
  device: CommandSender,
  request: EthereumRequest<Data>,
): Promise<Data> {
  const result = await askEthereumApp(device, request)
  if ('error' in result) throw result.error
  return result.data
}

/** Long data takes several APDUs; the app tells by their parameters where one begins. */
export function inParts(
  data: Uint8Array,
  describe: (isFirst: boolean) => Omit<AppApdu, 'data'>,
): AppApdu[] {
  return splitInChunks(data).map(({ chunkedData, extend }) => ({
    ...describe(!extend),
    data: chunkedData,
  }))
}

/** Two bytes with the length, then the data. */
export function withLength(data: Uint8Array): Uint8Array {
  return concatBytes(numberToBytes(data.length, { size: 2 }), data)
}

export function readNothing(): void {}

export type DeviceSignature = {
  /** One byte; what it says depends on what was signed. */
  v: number
  r: Hex
  s: Hex
}

export function readDeviceSignature(reply: ApduParser): DeviceSignature {
  const v = required(reply.extract8BitUInt(), 'V is missing')
  const r = required(reply.extractFieldByLength(32), 'R is missing')
  const s = required(reply.extractFieldByLength(32), 'S is missing')
  return { v, r: toHexaString(r) as Hex, s: toHexaString(s) as Hex }
}
