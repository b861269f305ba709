import { bytesToHex } from '@noble/hashes/utils.js'

// What contracts of Ethereum's kind are called with: words of 32 bytes, here in hexadecimal without "0x".

/** An address, or any other number in hexadecimal. */
export const writeContractWord = (hex: string): string =>
  hex.replace(/^0x/, '').toLowerCase().padStart(64, '0')

/** Calls `transfer(address,uint256)` of a token's contract. */
export function writeTokenTransfer(recipient: string, amount: bigint): string {
  if (amount >> 256n) throw new RangeError(`${amount} is more than a token can hold`)
  return `a9059cbb${writeContractWord(recipient)}${writeContractWord(amount.toString(16))}`
}

/** Those calls of a token's contract that say who gets money, or may take it. */
export type TokenCall = { kind: 'approve' | 'transfer'; party: string; amount: bigint }

/** Contracts do not mind what stands before an address in its word, or behind the last one. */
const TOKEN_CALL = /^(095ea7b3|a9059cbb)[0-9a-f]{24}([0-9a-f]{40})([0-9a-f]{64})/
const UNLIMITED = 2n ** 255n

/** Takes bytes or hexadecimal. Nothing for any other call. */
export function readTokenCall(data: Uint8Array | string): TokenCall | undefined {
  const [, selector, party, amount] = TOKEN_CALL.exec(toHex(data)) ?? []
  if (!party) return undefined
  const kind = selector === '095ea7b3' ? 'approve' : 'transfer'
  return { kind, party: `0x${party}`, amount: BigInt(`0x${amount}`) }
}

/** Which function of a contract is called: "0x" and eight digits. */
export const readSelector = (data: Uint8Array | string): string => `0x${toHex(data).slice(0, 8)}`

const toHex = (data: Uint8Array | string) =>
  typeof data === 'string' ? data.replace(/^0x/i, '').toLowerCase() : bytesToHex(data)

/** As devices say it. */
export const isUnlimited = ({ kind, amount }: TokenCall): boolean =>
  kind === 'approve' && amount >= UNLIMITED
