import { Principal } from '@icp-sdk/core/principal'
import { numberToBytesBE } from '@noble/curves/utils.js'
import { sha224, sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { uint32Bytes } from '#core/derivation/derivation-path.ts'
import { crc32 } from '#core/encoding/crc32.ts'

// A key is known to the network by its principal. The ledger's accounts are hashes of a principal and
// one of its subaccounts; people send to those.

export const GOVERNANCE_CANISTER = 'rrkah-fqaaa-aaaaa-aaaaq-cai'

/** What stands before a secp256k1 key of 65 bytes in DER. */
const DER_HEAD = '3056301006072a8648ce3d020106052b8104000a034200'

/** `publicKey` is the uncompressed key in hexadecimal. */
export const toDerKey = (publicKey: string): Uint8Array => hexToBytes(DER_HEAD + publicKey)

export const principalOfKey = (publicKey: string): Principal =>
  Principal.selfAuthenticating(toDerKey(publicKey))

/** The account as the ledger writes it: 64 hexadecimal digits, of which the first 8 are a checksum. */
export function toLedgerAccount(
  owner: Principal,
  subaccount: Uint8Array = new Uint8Array(32),
): string {
  const name = concatBytes(Uint8Array.of(10), utf8ToBytes('account-id'))
  const hash = sha224(concatBytes(name, owner.toUint8Array(), subaccount))
  return bytesToHex(concatBytes(uint32Bytes([crc32(hash)]), hash))
}

export const addressOfKey = (publicKey: string): string =>
  toLedgerAccount(principalOfKey(publicKey))

export function isLedgerAccount(address: string): boolean {
  if (!/^[0-9a-f]{64}$/i.test(address)) return false
  const bytes = hexToBytes(address)
  return bytesToHex(bytes.slice(0, 4)) === bytesToHex(uint32Bytes([crc32(bytes.slice(4))]))
}

/** Where the governance canister keeps the stake that its controller has given this number. */
export function getNeuronSubaccount(controller: Principal, nonce: bigint) {
  const name = concatBytes(Uint8Array.of(12), utf8ToBytes('neuron-stake'))
  return sha256(concatBytes(name, controller.toUint8Array(), numberToBytesBE(nonce, 8)))
}

export const toNeuronAccount = (subaccount: Uint8Array): string =>
  toLedgerAccount(Principal.fromText(GOVERNANCE_CANISTER), subaccount)

export const getNeuronAccount = (controller: Principal, nonce: bigint): string =>
  toNeuronAccount(getNeuronSubaccount(controller, nonce))
