import { Address } from '@ton/core'
// The main entry would add every other contract of the library.
import { WalletContractV4 } from '@ton/ton/dist/wallets/v4/WalletContractV4.js'

/** The contract that holds the coins of a public key. */
export function openWallet(publicKey: string | undefined): WalletContractV4 {
  if (!/^[0-9a-f]{64}$/i.test(publicKey ?? '')) throw new Error("[ton] pubKey can't be found")
  return WalletContractV4.create({ workchain: 0, publicKey: toBuffer(publicKey) })
}

/** The form in which wallets show their own address: coins also reach one that is not used yet. */
export const writeWalletAddress = (address: Address): string =>
  address.toString({ bounceable: false })

/** Nothing for a text that is no address, or one of the test network. */
export function readAddress(text: string): Address | undefined {
  try {
    if (Address.isFriendly(text) && Address.parseFriendly(text).isTestOnly) return undefined
    return Address.parse(text)
  } catch {
    return undefined
  }
}

/** The library takes no other bytes, and the build brings them into the page. */
export const toBuffer = (hex = '') =>
  // biome-ignore lint/style/noRestrictedGlobals: see above
  Buffer.from(hex, 'hex')
