import { getAddress } from 'viem'
import { isAddress } from './address.ts'

/** The case of an address is its checksum. Names are resolved elsewhere. */
export function isValidEvmAddressOrEns(text: string): boolean {
  if (!isAddress(text)) return text.endsWith('.eth')
  return text.startsWith('0x') && getAddress(text) === text
}
