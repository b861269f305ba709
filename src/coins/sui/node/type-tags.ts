import { withHexPrefix } from '#core/encoding/hex.ts'

export const SUI_COIN_TYPE = '0x2::sui::SUI'

export const toLowerHexAddress = (text: string): string => withHexPrefix(text).toLowerCase()

/** Nodes write the address of a type with or without its leading zeros. */
export const shortenTypeTagAddresses = (tag: string): string =>
  tag.replace(/0x0*([0-9a-f]+)/gi, (_all, digits: string) => `0x${digits.toLowerCase()}`)

/** The way back, as lists of tokens may have it. */
export const padTypeTagAddresses = (tag: string): string =>
  tag.replace(
    /(?<!\w)0x([0-9a-f]{1,64})(?=::)/gi,
    (_all, digits: string) => `0x${digits.toLowerCase().padStart(64, '0')}`,
  )
