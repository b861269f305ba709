import type { ApduParser } from '../apdu/apdu-parser.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { createAppRequests } from '../commands/app-request.ts'
import type { CommandResult, CommandSender } from '../commands/command.ts'
import { DeviceExchangeError, InvalidDeviceResponseError } from '../commands/command-errors.ts'
import { required } from '../commands/define-command.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'
import {
  type ContactsCommand,
  refusals,
  replyFields,
  unexpectedStatus,
} from './address-book-codes.ts'

/** The payload goes after its length, in as many parts as it takes. */
export async function sendToAddressBook<Data>(
  device: CommandSender,
  { cla, ins, p1 }: ContactsCommand,
  payload: Uint8Array,
  read: (reply: ApduParser) => Data,
): Promise<CommandResult<Data>> {
  const frame = new ByteArrayBuilder()
    .add16BitUIntToData(payload.length)
    .addBufferToData(payload)
    .build()
  const apdus = splitInChunks(frame).map(({ chunkedData, extend }) => ({
    ins,
    p1,
    p2: extend ? 0x80 : 0,
    data: chunkedData,
  }))
  const result = await createAppRequests(cla).ask(device, { apdus, read })
  return 'error' in result ? { error: explain(result.error) } : result
}

/** The usual meanings of status words do not hold here. */
function explain(error: DeviceExchangeError): DeviceExchangeError {
  const { _tag, errorCode } = error
  if (_tag !== 'UnknownDeviceExchangeError' || !errorCode) return error
  const message = refusals[errorCode]
  if (!message) return unexpectedStatus(errorCode)
  return new DeviceExchangeError({ tag: 'ContactsCommandError', message, errorCode })
}

type Field = keyof typeof replyFields

/** `whenEmpty` tells what is missing when the last part got no more than a success. */
export function readProofs<Name extends Field>(
  { structure }: ContactsCommand,
  names: Name[],
  whenEmpty: string,
) {
  return (reply: ApduParser): Record<Name, Uint8Array> => {
    const type = required(reply.extract8BitUInt(), whenEmpty)
    if (type !== structure) {
      const [wanted, got] = [structure.toString(16).padStart(2, '0'), type.toString(16)]
      throw new InvalidDeviceResponseError(`Expected struct_type 0x${wanted}, got 0x${got}`)
    }
    const proofs = names.map(key => {
      const { length, name } = replyFields[key]
      return [key, required(reply.extractFieldByLength(length), `${name} missing or truncated`)]
    })
    return Object.fromEntries(proofs)
  }
}
