import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'
import type { Command, CommandResult, CommandSender } from './command.ts'
import { InvalidDeviceResponseError, MalformedDeviceDataError } from './command-errors.ts'

export type Chunk = {
  chunkedData: Uint8Array
  /** Another chunk follows. */
  more: boolean
  /** Another chunk went before. */
  extend: boolean
}

type ChunkedRequest<Data> = { data: Uint8Array; commandFactory(chunk: Chunk): Command<Data> }

/** Sends the data piece by piece, up to the first failure; the last reply is the result. */
export async function sendInChunks<Data>(
  device: CommandSender,
  { data, commandFactory }: ChunkedRequest<Data>,
): Promise<CommandResult<Data>> {
  let result: CommandResult<Data> = {
    error: new InvalidDeviceResponseError('No result after processing all chunks'),
  }
  for (const chunk of splitInChunks(data)) {
    result = await device.sendCommand(commandFactory(chunk))
    if ('error' in result) break
  }
  return result
}

export type SigningRequest = Omit<ChunkedRequest<Uint8Array>, 'data'> & {
  path: string
  payload: Uint8Array
}

/** The path goes first, what it signs follows, and the reply to the last piece is the signature. */
export async function signInChunks(
  device: CommandSender,
  { path, payload, commandFactory }: SigningRequest,
): Promise<CommandResult<Uint8Array>> {
  if (payload.length === 0)
    return { error: new MalformedDeviceDataError('Cannot sign an empty transaction') }
  const data = Uint8Array.of(...serializeDerivationPath(path), ...payload)
  const result = await sendInChunks(device, { data, commandFactory })
  return 'data' in result && result.data.length === 0
    ? { error: new InvalidDeviceResponseError('No signature returned') }
    : result
}

export function splitInChunks(data: Uint8Array, size = APDU_MAX_PAYLOAD): Chunk[] {
  return Array.from({ length: Math.ceil(data.length / size) }, (_, index) => ({
    chunkedData: data.slice(index * size, (index + 1) * size),
    more: (index + 1) * size < data.length,
    extend: index > 0,
  }))
}
