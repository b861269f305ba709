import { hmac } from '@noble/hashes/hmac.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CurrencyNetwork } from './currency-network.ts'
import { decodeExtendedKey } from './extended-key.ts'
import { getSecp256k1Provider } from './secp256k1-provider.ts'

type PublicNode = { publicKey: Uint8Array; chainCode: Uint8Array }

/** More than the accounts of one currency have. */
const BRANCHES_MAX = 1000

/** Gives the key at m/branch/index below an account's extended public key. */
export function createPublicKeyLookup(network: CurrencyNetwork) {
  // Each branch is derived once, not once for each of its addresses.
  const getBranch = createAsyncCache(
    async (xpub: string, branch: number) =>
      derivePublicChild(decodeExtendedKey(xpub, network), branch),
    (xpub, branch) => `${branch} ${xpub}`,
    { ttl: Number.POSITIVE_INFINITY, max: BRANCHES_MAX },
  )
  return async (xpub: string, branch: number, index: number): Promise<Uint8Array> => {
    const { publicKey } = await derivePublicChild(await getBranch(xpub, branch), index)
    return publicKey
  }
}

/** BIP 32, for levels that are not hardened. */
async function derivePublicChild(parent: PublicNode, index: number): Promise<PublicNode> {
  const position = new Uint8Array(4)
  new DataView(position.buffer).setUint32(0, index)
  const digest = hmac(sha512, parent.chainCode, concatBytes(parent.publicKey, position))
  const tweak = digest.subarray(0, 32)
  return {
    publicKey: await getSecp256k1Provider().publicKeyTweakAdd(parent.publicKey, tweak),
    chainCode: digest.slice(32),
  }
}
