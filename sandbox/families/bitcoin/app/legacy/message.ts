import { LegacyBlock } from '#coins/bitcoin/device-app/device-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { StatusError } from '../../../../device/device-app.ts'
import type { BitcoinApp } from '../bitcoin-app.ts'
import { encodeRecoverable } from '../sign-digest.ts'
import { signMessage } from '../sign-message.ts'
import { type BlockJob, BlockReader, createBlockFeed } from './block-reader.ts'

type Message = { path: number[]; text: Uint8Array }

/** P1 of the command that follows the message. */
const SIGN = 0x80

/** Takes a message in blocks, the first of which P2 marks, and signs it when it is asked to. */
export function createMessageSigner(app: BitcoinApp) {
  const feed = createBlockFeed(readMessage)
  let message: Message | undefined
  return async ({ p1, p2, data }: Apdu): Promise<Uint8Array | undefined> => {
    if (p1 !== SIGN) {
      message = feed(data, p2 !== LegacyBlock.NEXT)
      return undefined
    }
    if (!message) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const { path, text } = message
    message = undefined
    return encodeRecoverable(await signMessage(app, path, text))
  }
}

function* readMessage(): BlockJob<Message> {
  const blocks = new BlockReader()
  const [levels = 0] = yield* blocks.take(1)
  const path = readBytes(Uint8Array.of(levels, ...(yield* blocks.take(levels * 4)))).path()
  const length = readBytes(yield* blocks.take(2)).number(2)
  const text = yield* blocks.take(length)
  blocks.end()
  return { path, text }
}
