import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { WalletAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { classifyScript } from '../bytes/classify-script.ts'
import type { KnownAddressDerivations } from '../device-app/bitcoin-device-app.ts'
import { getWalletAccountPath } from '../engine/wallet-account.ts'
import { getXpubAddresses } from '../engine/xpub-engine.ts'

/** Also of the addresses behind the last used one, on which an embedded app may want the change. */
export function collectKnownAddressDerivations({
  params,
  xpub: engine,
}: WalletAccount): KnownAddressDerivations {
  const accountPath = splitDerivationPath(getWalletAccountPath(params))
  const { toOutputScript } = cryptoFactory(params.currency)
  const derivations = new Map<string, number[]>()
  for (const { address, account: branch, index } of getXpubAddresses(engine)) {
    const known = classifyScript(toOutputScript(address))
    if (known) derivations.set(known.hashHex, [...accountPath, branch, index])
  }
  return derivations
}
