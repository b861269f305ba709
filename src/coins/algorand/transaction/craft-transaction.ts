import { bytesToHex } from '@noble/hashes/utils.js'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { readAddress } from '../address.ts'
import { fetchRecentTerms, fetchTerms, type SendingTerms } from '../node/rounds.ts'
import { encodeTransaction, HEAD_LENGTH } from './encode-transaction.ts'

/** In rounds, of about three seconds each: the longest that the chain allows. */
const LIFETIME = 1000

/** What the device signs, in hexadecimal. */
export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const terms = await fetchTerms(context)
  return {
    transaction: bytesToHex(encodeIntent(intent, terms, customFees?.value)),
    validUntilHeight: terms['last-round'] + LIFETIME,
  }
}

/** A full network takes those first that pay the most for each byte. */
export async function estimateFees(context: CoinApiContext, intent: Intent): Promise<Fees> {
  const terms = await fetchRecentTerms(context)
  const { sender, recipient } = intent
  // People ask for the fee before they have typed an address.
  const known = { ...intent, recipient: readAddress(recipient) ? recipient : sender }
  const size = HEAD_LENGTH + encodeIntent(known, terms).length
  const fee = BigInt(terms.fee) * BigInt(size)
  const least = BigInt(terms['min-fee'])
  return { value: fee > least ? fee : least }
}

function encodeIntent(
  { type, sender, recipient, amount, asset, memo }: Intent,
  terms: SendingTerms,
  fee = BigInt(terms['min-fee']),
): Uint8Array {
  const firstValid = BigInt(terms['last-round'])
  const { assetReference } = asset
  return encodeTransaction({
    sender,
    // Consent and claims are payments of nothing to oneself.
    recipient: type === 'send' ? recipient : sender,
    amount: type === 'send' ? amount : 0n,
    assetId: assetReference ? BigInt(assetReference) : undefined,
    fee,
    firstValid,
    lastValid: firstValid + BigInt(LIFETIME),
    memo: memo?.value,
  })
}
