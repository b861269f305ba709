import { ripemd160 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { CurrencyNetwork } from './currency-network.ts'
import { type Destination, encodeOutputScript } from './output-script.ts'
import { getSecp256k1Provider } from './secp256k1-provider.ts'
import { WalletDerivationMode } from './wallet-derivation-mode.ts'

type Scheme = (
  publicKey: Uint8Array,
  network: CurrencyNetwork,
) => Destination | Promise<Destination>

const schemes: Record<WalletDerivationMode, Scheme> = {
  [WalletDerivationMode.LEGACY]: (publicKey, network) => ({
    type: 'keyHash',
    hash: hashKey(publicKey, network),
  }),
  [WalletDerivationMode.SEGWIT]: (publicKey, network) => {
    const script = encodeOutputScript(toWitnessKeyHash(publicKey, network), network)
    return { type: 'scriptHash', hash: hashKey(script, network) }
  },
  [WalletDerivationMode.NATIVE_SEGWIT]: toWitnessKeyHash,
  [WalletDerivationMode.TAPROOT]: async publicKey => ({
    type: 'witness',
    version: 1,
    program: await tweakTaprootKey(publicKey),
  }),
}

/** Where payments to a key go. Chains without segwit have only one way. */
export async function getKeyDestination(
  publicKey: Uint8Array,
  derivationMode: WalletDerivationMode,
  network: CurrencyNetwork,
): Promise<Destination> {
  const scheme = schemes[network.hasSegwit ? derivationMode : WalletDerivationMode.LEGACY]
  return scheme(publicKey, network)
}

function toWitnessKeyHash(publicKey: Uint8Array, network: CurrencyNetwork): Destination {
  return { type: 'witness', version: 0, program: hashKey(publicKey, network) }
}

function hashKey(bytes: Uint8Array, { hash = sha256 }: CurrencyNetwork): Uint8Array {
  return ripemd160(hash(bytes))
}

const tapTweakTag = sha256(utf8ToBytes('TapTweak'))

/** The key of an output that no script can spend (BIP 86): the wallet spends it with the key alone. */
async function tweakTaprootKey(publicKey: Uint8Array): Promise<Uint8Array> {
  const x = publicKey.subarray(1)
  const tweak = sha256(concatBytes(tapTweakTag, tapTweakTag, x))
  const even = Uint8Array.of(0x02, ...x)
  return (await getSecp256k1Provider().publicKeyTweakAdd(even, tweak)).slice(1)
}
