import { Cbor, type HashTree, reconstruct } from '@icp-sdk/core/agent'
import { lebEncode } from '@icp-sdk/core/candid'
import { Principal } from '@icp-sdk/core/principal'
import { bls12_381 } from '@noble/curves/bls12-381.js'
import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { hashOf } from '../../services/hash.ts'
import { getNetworkTime } from './clock.ts'
import { canisterIds } from './interfaces.ts'

const { shortSignatures: bls } = bls12_381
const rootSecret = hexToBytes(`00${hashOf('root').slice(2)}`)

/** In DER, as the wallet's setting has it. */
export const rootKey = hexToBytes(
  `308182301d060d2b0601040182dc7c0503010201060c2b0601040182dc7c05030201036100${bytesToHex(
    bls.getPublicKey(rootSecret).toBytes(true),
  )}`,
)
const subnet = Principal.selfAuthenticating(rootKey).toUint8Array()

const nodeSecret = hexToBytes(hashOf('node'))
const nodeKey = concatBytes(
  hexToBytes('302a300506032b6570032100'),
  ed25519.getPublicKey(nodeSecret),
)
export const nodeId = Principal.selfAuthenticating(nodeKey).toUint8Array()

/** What nodes put under their answers to plain questions. */
export const signAsNode = (hash: Uint8Array): Uint8Array =>
  ed25519.sign(concatBytes(withLength('ic-response'), hash), nodeSecret)

export const withLength = (text: string): Uint8Array =>
  concatBytes(Uint8Array.of(text.length), utf8ToBytes(text))

type Branch = [label: string | Uint8Array, content: Uint8Array | Branch[]]

/** What the whole network vouches for. */
export async function certify(facts: Branch[]): Promise<Uint8Array> {
  const ranges = Object.values(canisterIds).map(id => {
    const bytes = Principal.fromText(id).toUint8Array()
    return [bytes, bytes]
  })
  const tree = grow([
    ...facts,
    ['time', lebEncode(BigInt(getNetworkTime()) * 1_000_000n)],
    [
      'subnet',
      [
        [
          subnet,
          [
            ['canister_ranges', Cbor.encode(ranges)],
            ['node', [[nodeId, [['public_key', nodeKey]]]]],
          ],
        ],
      ],
    ],
  ])
  const message = concatBytes(withLength('ic-state-root'), await reconstruct(tree))
  const signature = bls.sign(bls.hash(message), rootSecret).toBytes(true)
  return Cbor.encode({ tree, signature })
}

/** Labels stand in their order, or nobody could prove that one is missing. */
function grow(branches: Branch[]): HashTree {
  const labelled = branches
    .map(([label, content]) => {
      const name = typeof label === 'string' ? utf8ToBytes(label) : label
      const inner = content instanceof Uint8Array ? [3, content] : grow(content)
      return [2, name, inner] as unknown as HashTree & [2, Uint8Array, HashTree]
    })
    .sort((a, b) => (bytesToHex(a[1]) < bytesToHex(b[1]) ? -1 : 1))
  return labelled.reduceRight<HashTree | undefined>(
    (rest, one) => (rest ? ([1, one, rest] as HashTree) : one),
    undefined,
  ) as HashTree
}
