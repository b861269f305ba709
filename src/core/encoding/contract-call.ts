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

/** Those calls that say who gets tokens, or may take them. */
export type TokenCall = {
  kind: 'approve' | 'transfer'
  party: string
  amount: bigint
  /** As devices say it. */
  isUnlimited: boolean
  /** Where the contract that is called is not the token's own. */
  token?: string
}

const TRANSFER = 'a9059cbb'
/** Whose amount is yes or no, for all of a collection. */
const SET_APPROVAL_FOR_ALL = 'a22cb465'

/**
 * Besides these: `approve`, `increaseAllowance`, `increaseApproval`, and the `approve` of the contract that
 * keeps allowances for many tokens, which names the token first. Contracts do not mind what stands before
 * an address in its word, or behind the last one.
 */
const TOKEN_CALL =
  /^(a9059cbb|a22cb465|095ea7b3|39509351|d73dd623|87517c45[0-9a-f]{24}([0-9a-f]{40}))[0-9a-f]{24}([0-9a-f]{40})([0-9a-f]{64})/

/** Takes bytes or hexadecimal. Nothing for any other call. */
export function readTokenCall(data: Uint8Array | string): TokenCall | undefined {
  const [, selector, token, party, digits] = TOKEN_CALL.exec(toHex(data)) ?? []
  if (!party) return undefined
  const kind = selector === TRANSFER ? 'transfer' : 'approve'
  const amount = BigInt(`0x${digits}`)
  const unlimited = selector === SET_APPROVAL_FOR_ALL ? 1n : 2n ** (token ? 159n : 255n)
  return {
    kind,
    party: `0x${party}`,
    amount,
    isUnlimited: kind === 'approve' && amount >= unlimited,
    ...(token && { token: `0x${token}` }),
  }
}

/**
 * The first topic of what a token's contract announces with each transfer; then follow both sides.
 * Collectibles have their number as a fourth.
 */
export const TRANSFER_TOPIC = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'

/** Which function of a contract is called: "0x" and eight digits. */
export const readSelector = (data: Uint8Array | string): string => `0x${toHex(data).slice(0, 8)}`

const toHex = (data: Uint8Array | string) =>
  typeof data === 'string' ? data.replace(/^0x/i, '').toLowerCase() : bytesToHex(data)
