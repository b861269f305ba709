import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'
import type { Command, CommandResult, CommandSender } from './command.ts'
import { InvalidDeviceResponseError } from './command-errors.ts'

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

export function splitInChunks(data: Uint8Array, size = APDU_MAX_PAYLOAD): Chunk[] {
  return Array.from({ length: Math.ceil(data.length / size) }, (_, index) => ({
    chunkedData: data.slice(index * size, (index + 1) * size),
    more: (index + 1) * size < data.length,
    extend: index > 0,
  }))
}
