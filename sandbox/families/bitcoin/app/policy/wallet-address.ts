import { utf8ToBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { readBytes } from '../../../../device/bytes.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import { findAddress } from '../find-address.ts'
import { getOwnScript } from '../own-keys.ts'
import { askAccount } from './account-policy.ts'
import type { Exchange } from './questions.ts'

export async function* getWalletAddress(app: BitcoinApp, data: Uint8Array): Exchange {
  const request = new ByteReader(data)
  const isShown = request.readUInt8() === 1
  const { kind, path } = yield* askAccount(request, app)
  const place = readBytes(request.readRest())
  const [branch, index] = [place.number(1), place.number(4)]
  requireData(branch <= 1 && index < HARDENED)
  const script = await getOwnScript([...path, branch, index], kind.mode, app.rules)
  const address = findAddress(script, app.rules.codec)
  if (isShown) await app.confirm('Verify address', [address])
  return utf8ToBytes(address)
}
