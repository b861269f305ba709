import { InvalidAddress } from '#core/errors/coin-errors.ts'
import { UnsupportedDerivation } from '../errors.ts'
import { createPublicKeyLookup } from './account-public-keys.ts'
import { decodeAddress, encodeAddress, isAddress } from './address-forms.ts'
import type { CurrencyNetwork } from './currency-network.ts'
import { currencyNetworks } from './currency-networks.ts'
import { getKeyDestination } from './key-destination.ts'
import { decodeOutputScript, encodeOpReturnScript, encodeOutputScript } from './output-script.ts'
import type { WalletDerivationMode } from './wallet-derivation-mode.ts'

/** How one currency derives, writes and pays its addresses. */
export type CurrencyCodec = {
  network: CurrencyNetwork
  /** Branch 0 holds the addresses to receive on, branch 1 those for change. */
  getAddress(
    derivationMode: WalletDerivationMode,
    xpub: string,
    branch: number,
    index: number,
  ): Promise<string>
  /** Compressed, 33 bytes. */
  getPubkeyAt(xpub: string, branch: number, index: number): Promise<Uint8Array>
  validateAddress(address: string): boolean
  toOutputScript(address: string): Uint8Array
  toOpReturnOutputScript(payload: Uint8Array): Uint8Array
}

const codecs = new Map<string, CurrencyCodec>()

/** Each currency has one, which keeps the keys of its branches. */
export function cryptoFactory(currencyId: string): CurrencyCodec {
  const codec = codecs.get(currencyId) ?? createCodec(currencyId)
  codecs.set(currencyId, codec)
  return codec
}

function createCodec(currencyId: string): CurrencyCodec {
  const network = Object.hasOwn(currencyNetworks, currencyId) && currencyNetworks[currencyId]
  if (!network) throw new Error(`Currency ${currencyId} doesn't exist!`)
  const getPubkeyAt = createPublicKeyLookup(network)
  return {
    network,
    getPubkeyAt,
    async getAddress(derivationMode, xpub, branch, index) {
      const publicKey = await getPubkeyAt(xpub, branch, index)
      const destination = await getKeyDestination(publicKey, derivationMode, network)
      const address = encodeAddress(destination, network)
      if (!address)
        throw new UnsupportedDerivation(`${network.name} has no ${derivationMode} addresses`)
      return address
    },
    validateAddress: address => isAddress(address, network),
    toOutputScript(address) {
      const destination = decodeAddress(address, network)
      if (!destination) throw new InvalidAddress('', { currencyName: network.name })
      return encodeOutputScript(destination, network)
    },
    toOpReturnOutputScript: encodeOpReturnScript,
  }
}

export function isValidAddressForCurrency(address: string, currencyId: string): boolean {
  return cryptoFactory(currencyId).validateAddress(address)
}

/** The way back from `toOutputScript`. Nothing for scripts without an address, such as OP_RETURN. */
export function findOutputAddress(
  script: Uint8Array,
  { network }: CurrencyCodec,
): string | undefined {
  const destination = decodeOutputScript(script, network)
  return destination && encodeAddress(destination, network)
}

/** For scripts that must have an address. */
export function addressFromOutputScript(script: Uint8Array, codec: CurrencyCodec): string {
  const address = findOutputAddress(script, codec)
  if (!address) throw new Error('The output script has no address')
  return address
}
