import { bytesToHex } from '@noble/hashes/utils.js'

/** Those calls of a token's contract that say who gets money, or may take it. */
export type TokenCall = { kind: 'approve' | 'transfer'; party: string; amount: bigint }

const CALL = /^(095ea7b3|a9059cbb)0{24}([0-9a-f]{40})([0-9a-f]{64})$/
const UNLIMITED = 2n ** 255n

/** Takes bytes or hexadecimal. Nothing for any other call. */
export function readTokenCall(data: Uint8Array | string): TokenCall | undefined {
  const [, selector, party, amount] = CALL.exec(toHex(data)) ?? []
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

/** What the history keeps of a call: whole where it can be read, else the name of the function. */
export function shortenCalldata(input: string): string {
  return readTokenCall(input) ? input : input.slice(0, 10)
}
