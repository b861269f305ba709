import { decodeBase58check } from '../address/base58-address.ts'
import { InvalidXpub } from '../model/errors.ts'

export type ExtendedKey = {
  /** Tells the chain. */
  version: number
  chainCode: Uint8Array
  /** Compressed. */
  publicKey: Uint8Array
}

export function decodeExtendedKey(text: string): ExtendedKey {
  const bytes = decodeBase58check(text, {})
  if (bytes?.length !== 78) throw new InvalidXpub()
  return {
    version: new DataView(bytes.buffer, bytes.byteOffset).getUint32(0),
    chainCode: bytes.slice(13, 45),
    publicKey: bytes.slice(45),
  }
}
