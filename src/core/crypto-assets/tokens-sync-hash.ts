import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getCryptoAssetsStore } from './crypto-assets-store.ts'

/** An account whose hash differs has to look for its tokens again. */
export async function computeTokensSyncHash(
  currency: CryptoCurrency,
  blacklistedTokenIds: readonly string[] = [],
): Promise<string> {
  const listHash = await getCryptoAssetsStore().getTokensSyncHash(currency.id)
  const facts = JSON.stringify([listHash, blacklistedTokenIds.toSorted()])
  return `0x${bytesToHex(sha256(utf8ToBytes(facts)))}`
}
