import { concatBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import { signMessage } from '../sign-message.ts'
import { askList, type Exchange } from './questions.ts'

const PIECE_LENGTH = 64

/** The message comes as a list of pieces. */
export async function* signCommittedMessage(app: BitcoinApp, data: Uint8Array): Exchange {
  const request = readBytes(data)
  const path = request.path()
  const commitment = new ByteReader(request.rest())
  const length = commitment.readVarInt()
  const size = Math.ceil(length / PIECE_LENGTH)
  const message = concatBytes(...(yield* askList({ size, root: commitment.readSlice(32) })))
  requireData(message.length === length)
  const { recovery, compact } = await signMessage(app, path, message)
  return Uint8Array.of(COMPRESSED_KEY + recovery, ...compact)
}

/** The first byte of the signature names the kind of key too. */
const COMPRESSED_KEY = 31
