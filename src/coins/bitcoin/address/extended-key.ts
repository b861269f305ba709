import { InvalidXpub } from '../errors.ts'
import { decodeBase58check } from './base58-address.ts'
import type { CurrencyNetwork } from './currency-network.ts'

/** What the text of an extended public key holds (BIP 32) that this wallet reads. */
export type ExtendedKey = {
  /** Tells the chain. */
  version: number
  chainCode: Uint8Array
  /** Compressed. */
  publicKey: Uint8Array
}

const LENGTH = 78

export function decodeExtendedKey(
  text: string,
  network: Pick<CurrencyNetwork, 'hash'> = {},
): ExtendedKey {
  // Wallets of chains with their own checksum also write the usual one.
  const bytes = decodeBase58check(text, network) ?? decodeBase58check(text, {})
  if (bytes?.length !== LENGTH) throw new InvalidXpub()
  return {
    version: new DataView(bytes.buffer, bytes.byteOffset).getUint32(0),
    chainCode: bytes.slice(13, 45),
    publicKey: bytes.slice(45),
  }
}
