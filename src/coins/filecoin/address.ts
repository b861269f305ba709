import {
  type Address,
  CoinType,
  DelegatedNamespace,
  delegatedFromEthAddress,
  ethAddressFromDelegated,
  ethAddressFromID,
  idFromEthAddress,
  isEthAddress,
  isEthIdMaskAddress,
  newFromString,
  newSecp256k1Address,
  Protocol,
} from '@glif/filecoin-address'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { hexToBytes } from '@noble/hashes/utils.js'

/** "f…" is the main network's; the same address with another letter belongs to nobody there. */
const MAIN_NETWORK = CoinType.MAIN

/** Takes an Ethereum address for the account that it stands for. */
export function readFilecoinAddress(text: string): Address | undefined {
  try {
    if (isEthAddress(text)) {
      return newFromString(
        isEthIdMaskAddress(text)
          ? idFromEthAddress(text, MAIN_NETWORK)
          : delegatedFromEthAddress(text, MAIN_NETWORK),
      )
    }
    return text.startsWith('f') ? newFromString(text) : undefined
  } catch {
    return undefined
  }
}

/** The one way to write it: the last letter has bits that mean nothing. */
export const toFilecoinText = (text: string): string =>
  readFilecoinAddress(text)?.toString() ?? text

/** Those of contracts, and of accounts that Ethereum's wallets have made. */
export const isEthereumAccount = (address: Address): boolean =>
  address.protocol() === Protocol.DELEGATED && address.namespace === DelegatedNamespace.EVM

/** Nothing for addresses that contracts cannot name. */
export function findEthereumForm(text: string): string | undefined {
  const address = readFilecoinAddress(text)
  if (!address) return undefined
  if (address.protocol() === Protocol.ID) return ethAddressFromID(address.toString())
  return isEthereumAccount(address) ? ethAddressFromDelegated(address.toString()) : undefined
}

/** The chain's own address for one of Ethereum's form, and the other way round. */
export const findOtherForm = (text: string): string | undefined =>
  isEthAddress(text) ? readFilecoinAddress(text)?.toString() : findEthereumForm(text)

export function keyToAddress(publicKey: string): string {
  const key = secp256k1.Point.fromBytes(hexToBytes(publicKey)).toBytes(false)
  return newSecp256k1Address(key, MAIN_NETWORK).toString()
}
