/** Added to the index of a hardened level. */
export const HARDENED = 0x80000000

/** `44'/0'/0'/0/5` as numbers: a hardened level is its index plus 2³¹. */
export function splitDerivationPath(path: string): number[] {
  return path === '' ? [] : path.split('/').map(parseLevel)
}

/** Only the levels of the account, without those of its addresses: `44'/0'/0'`. */
export const cutToAccount = (path: string): string => path.split('/').slice(0, 3).join('/')

/** One byte with the number of levels, then each as a 32-bit big-endian number. */
export function serializeDerivationPath(path: string): Uint8Array {
  const levels = splitDerivationPath(path)
  return Uint8Array.of(levels.length, ...uint32Bytes(levels))
}

/** For apps that take the levels of a path in a form of their own. */
export function uint32Bytes(numbers: number[], littleEndian = false): Uint8Array {
  const bytes = new DataView(new ArrayBuffer(4 * numbers.length))
  numbers.forEach((number, index) => {
    bytes.setUint32(4 * index, number, littleEndian)
  })
  return new Uint8Array(bytes.buffer)
}

export function getSerializedAddressParameters(account: { freshAddressPath: string }): Uint8Array {
  return serializeDerivationPath(account.freshAddressPath)
}

function parseLevel(level: string): number {
  const isHardened = level.endsWith("'")
  const index = isHardened ? level.slice(0, -1) : level
  if (!/^\d+$/.test(index) || Number(index) >= HARDENED) throw new Error('invalid number provided')
  return Number(index) + (isHardened ? HARDENED : 0)
}
