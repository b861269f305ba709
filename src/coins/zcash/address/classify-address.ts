import { bech32 } from '@scure/base'
import { isValidAddressForCurrency } from '#coins/bitcoin/address/currency-codec.ts'
import { getZcashNetwork, type ZcashNetwork } from '../network.ts'
import type { ZcashRecipientType } from '../transfer-type.ts'
import { decodeUnifiedAddress, ReceiverType } from './unified-address.ts'

export type AddressClass =
  { type: ZcashRecipientType } | { error: 'sapling-unsupported' | 'invalid-address' }

const saplingPrefixes: Record<ZcashNetwork, string> = { mainnet: 'zs', testnet: 'ztestsapling' }

/** Says of transparent addresses only that they look like one. */
export function classifyZcashAddress(address: string, network: ZcashNetwork): AddressClass {
  if (address.startsWith('t')) return { type: 'public' }
  const receivers = decodeUnifiedAddress(address, network)?.map(({ type }) => type)
  if (receivers?.includes(ReceiverType.ORCHARD)) return { type: 'private' }
  const isSapling =
    receivers?.includes(ReceiverType.SAPLING) ||
    bech32.decodeUnsafe(address)?.prefix === saplingPrefixes[network]
  return { error: isSapling ? 'sapling-unsupported' : 'invalid-address' }
}

/** Whatever the network: the checks of the recipient come later. */
export function getRecipientType(address: string): ZcashRecipientType | undefined {
  if (!address) return undefined
  const classes = [
    classifyZcashAddress(address, 'mainnet'),
    classifyZcashAddress(address, 'testnet'),
  ]
  return classes.flatMap(found => ('type' in found ? found.type : []))[0]
}

export function isValidZcashAddress(address: string, currencyId = 'zcash'): boolean {
  if (!address) return false
  if (address.startsWith('t')) return isTransparentAddress(address, currencyId)
  return 'type' in classifyZcashAddress(address, getZcashNetwork(currencyId))
}

export function isTransparentAddress(address: string, currencyId: string): boolean {
  try {
    return isValidAddressForCurrency(address, currencyId)
  } catch {
    return false // a currency without addresses
  }
}
