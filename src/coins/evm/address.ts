import { getAddress, type Hex } from 'viem'
import type { Logger } from './config.ts'

export function isAddress(text: string): boolean {
  return /^(0x)?[0-9a-fA-F]{40}$/.test(text)
}

/** As nodes and libraries take it: without a checksum that could be wrong. */
export function toPlainAddress(address: string): Hex {
  return `0x${address.replace(/^0x/i, '').toLowerCase()}`
}

/** The mixed-case form, whose case is a checksum. */
export function safeEip55(address: string | null | undefined, logger: Logger): string {
  if (!address || address === '0x' || address === '0x0') return ''
  try {
    return getAddress(address)
  } catch (error) {
    logger('EVM Family - utils', 'Failed to eip55 encode address', { address, error })
    return address
  }
}
