import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { encodeKaspaAddress } from './address.ts'

export const RECEIVE = 0
export const CHANGE = 1
/** Which of an account's two rows of addresses. */
export type AddressBranch = typeof RECEIVE | typeof CHANGE

export type AccountKey = {
  /** Compressed. */
  publicKey: Uint8Array
  chainCode: Uint8Array
}

const PUBLIC_KEY_LENGTH = 33
const CHAIN_CODE_LENGTH = 32

/** The form in which an account keeps its key. */
export const writeAccountKey = ({ publicKey, chainCode }: AccountKey): string =>
  bytesToHex(publicKey) + bytesToHex(chainCode)

export function readAccountKey(xpub: string): AccountKey {
  const bytes = hexToBytes(xpub)
  if (bytes.length !== PUBLIC_KEY_LENGTH + CHAIN_CODE_LENGTH) {
    throw new Error('kaspa: this is not the key of an account')
  }
  return {
    publicKey: bytes.slice(0, PUBLIC_KEY_LENGTH),
    chainCode: bytes.slice(PUBLIC_KEY_LENGTH),
  }
}

/** Derivations take long, and an account needs hundreds at each sync. */
const knownAddresses = new Map<string, string>()

export class KaspaAddressDeriver {
  readonly fingerprint: string
  readonly #node: HDKey
  readonly #branches = new Map<AddressBranch, HDKey>()

  constructor({ publicKey, chainCode }: AccountKey) {
    this.#node = new HDKey({ publicKey, chainCode })
    this.fingerprint = this.#node.fingerprint.toString(16).padStart(8, '0')
  }

  getAddress(branch: AddressBranch = RECEIVE, index = 0): string {
    const key = `${this.fingerprint}'${branch}/${index}`
    const known = knownAddresses.get(key)
    if (known) return known
    const { publicKey } = this.#getBranch(branch).deriveChild(index)
    const address = addressOfPublicKey(publicKey as Uint8Array)
    knownAddresses.set(key, address)
    return address
  }

  #getBranch(branch: AddressBranch): HDKey {
    const known = this.#branches.get(branch) ?? this.#node.deriveChild(branch)
    this.#branches.set(branch, known)
    return known
  }
}

/** Of a compressed key. */
export const addressOfPublicKey = (publicKey: Uint8Array): string =>
  encodeKaspaAddress(publicKey.slice(1))
