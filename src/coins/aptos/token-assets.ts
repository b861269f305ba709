import type { Asset } from '#core/model/coin-api.ts'
import { normalizeAptosAddress } from './address.ts'
import { APT } from './node/ask-node.ts'

/** The coin is a fungible asset as well, at an address of its own. */
const APT_ASSET = normalizeAptosAddress('0xa')

export const isApt = (id: string): boolean =>
  id === APT || (!id.includes('::') && normalizeAptosAddress(id) === APT_ASSET)

/** Older tokens are types of the chain's language, newer ones objects with an address. */
export const toAsset = (id: string): Asset =>
  isApt(id)
    ? { type: 'native' }
    : { type: id.includes('::') ? 'coin' : 'fungible_asset', assetReference: id }
