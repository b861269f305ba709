import { createRequire } from 'node:module'

/** What the sandbox uses of the chain's library, whose own types the compiler does not take. */
type PublicKey = {
  toHex(withChecksum?: boolean): string
  accountHash(): { toHex(): string }
}
type Transfer = {
  hash: { toHex(): string }
  validate(): boolean
  toBytes(): Uint8Array
  toJSON(): object
}
type Sdk = {
  PublicKey: { fromHex(hex: string, checksummed?: boolean): PublicKey }
  Transaction: { fromJSON(json: unknown): Transfer }
}

export const { PublicKey, Transaction }: Sdk = createRequire(import.meta.url)('casper-js-sdk')
