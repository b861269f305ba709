import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { merkleizeMetadata } from '@polkadot-api/merkleize-metadata'
import { compact, u32 } from '@polkadot-api/substrate-bindings'
import { fromHex } from '@polkadot-api/utils'
import { PolkadotUnknownExtension } from '../errors.ts'
import type { Runtime } from '../node/runtime.ts'

/** The parts of what is signed. The last one is not sent: the chain knows it by itself. */
export type TransactionParts = { call: Uint8Array; extra: Uint8Array; signedOnly: Uint8Array }

type Lifetime = { height: number; hash: string }

/** Blocks for which a signature holds. */
export const LIFETIME_BLOCKS = 64

/** The period's logarithm, less one, and where in the period the transaction was born. */
const encodeEra = (height: number): Uint8Array => {
  const era = (Math.log2(LIFETIME_BLOCKS) - 1) | ((height % LIFETIME_BLOCKS) << 4)
  return Uint8Array.of(era & 0xff, era >> 8)
}

const nothing = new Uint8Array()

/** The chain lists what it wants to have signed beside the call. */
export function encodeExtensions(
  runtime: Runtime,
  { nonce, birth, digest }: { nonce: bigint; birth: Lifetime; digest: Uint8Array },
): Pick<TransactionParts, 'extra' | 'signedOnly'> {
  const { metadata, lookup, specVersion, transactionVersion, genesisHash } = runtime
  // By extension: what is sent, too, and what is only signed.
  const known: Record<string, [Uint8Array, Uint8Array]> = {
    CheckMortality: [encodeEra(birth.height), fromHex(birth.hash)],
    CheckNonce: [compact.enc(nonce), nothing],
    CheckSpecVersion: [nothing, u32.enc(specVersion)],
    CheckTxVersion: [nothing, u32.enc(transactionVersion)],
    CheckGenesis: [nothing, fromHex(genesisHash)],
    ChargeTransactionPayment: [Uint8Array.of(0), nothing],
    ChargeAssetTxPayment: [Uint8Array.of(0, 0), nothing],
    CheckMetadataHash: [Uint8Array.of(1), concatBytes(Uint8Array.of(1), digest)],
  }
  const isEmpty = (type: number) => lookup(type).type === 'void'
  const parts = (metadata.extrinsic.extensionsByVersion[0] ?? []).map(
    ({ identifier, type, additionalSigned }) => {
      const values = Object.hasOwn(known, identifier) ? known[identifier] : undefined
      if (values) return values
      if (isEmpty(type) && isEmpty(additionalSigned)) return [nothing, nothing] as const
      throw new PolkadotUnknownExtension('', { extension: identifier })
    },
  )
  return {
    extra: concatBytes(...parts.map(([sent]) => sent)),
    signedOnly: concatBytes(...parts.map(([, signed]) => signed)),
  }
}

type Coin = { decimals: number; tokenSymbol: string }

/** The device reads the call by the chain's description, and the chain checks that it was the true one. */
export const describeChain = ({ bytes }: Pick<Runtime, 'bytes'>, coin: Coin) =>
  merkleizeMetadata(bytes, coin)

const LONGEST_PLAIN = 256

export function getSignedBytes({ call, extra, signedOnly }: TransactionParts): Uint8Array {
  const whole = concatBytes(call, extra, signedOnly)
  return whole.length > LONGEST_PLAIN ? blake2b(whole, { dkLen: 32 }) : whole
}

const SIGNED_VERSION_4 = 0x84
const ACCOUNT_ID = 0

/** `signature` begins with its kind, as the device gives it. */
export function encodeExtrinsic(
  key: Uint8Array,
  signature: Uint8Array,
  { call, extra }: Pick<TransactionParts, 'call' | 'extra'>,
): Uint8Array {
  const head = Uint8Array.of(SIGNED_VERSION_4, ACCOUNT_ID)
  const body = concatBytes(head, key, signature, extra, call)
  return concatBytes(compact.enc(body.length), body)
}

const ED25519 = 0

export const isSignedBy = (
  key: Uint8Array,
  signature: Uint8Array,
  parts: TransactionParts,
): boolean =>
  signature.length === 65 &&
  signature[0] === ED25519 &&
  ed25519.verify(signature.subarray(1), getSignedBytes(parts), key)

/** The name by which the chain knows an extrinsic. */
export const hashExtrinsic = (extrinsic: Uint8Array): string =>
  `0x${bytesToHex(blake2b(extrinsic, { dkLen: 32 }))}`
