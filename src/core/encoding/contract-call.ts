// What contracts of Ethereum's kind are called with: words of 32 bytes, here in hexadecimal without "0x".

/** An address, or any other number in hexadecimal. */
export const writeContractWord = (hex: string): string =>
  hex.replace(/^0x/, '').toLowerCase().padStart(64, '0')

/** Calls `transfer(address,uint256)` of a token's contract. */
export function writeTokenTransfer(recipient: string, amount: bigint): string {
  if (amount >> 256n) throw new RangeError(`${amount} is more than a token can hold`)
  return `a9059cbb${writeContractWord(recipient)}${writeContractWord(amount.toString(16))}`
}
