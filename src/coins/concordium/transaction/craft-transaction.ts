import { bytesToHex } from '@noble/hashes/utils.js'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted, Intent } from '#core/model/coin-api.ts'
import { fetchLastBlock, fetchNonce } from '../node/proxy.ts'
import {
  type ConcordiumPayload,
  encodeTokenTransferOperations,
  serializeAccountTransaction,
} from './encode-transaction.ts'

/** In seconds. */
export const LIFETIME = 3600

export async function craftTransaction(
  { currencyId }: CoinApiContext,
  intent: Intent,
): Promise<Crafted> {
  const { sender, sequence } = intent
  const [nonce, { time }] = await Promise.all([
    sequence ?? fetchNonce(currencyId, sender),
    // The computer's clock may be wrong, and the chain takes nothing that ends too early or too late.
    fetchLastBlock(currencyId),
  ])
  checkChainTime(time)
  const expiry = BigInt(Math.floor(time.getTime() / 1000) + LIFETIME)
  const header = { sender, nonce, expiry }
  return { transaction: bytesToHex(serializeAccountTransaction(header, toPayload(intent))) }
}

export const getMemo = ({ memo }: Pick<Intent, 'memo'>): string | undefined =>
  memo?.value || undefined

export function toPayload(intent: Intent): ConcordiumPayload {
  const { recipient, amount, asset } = intent
  const memo = getMemo(intent)
  if (asset.type === 'native') return { type: 'transfer', recipient, amount, memo }
  const decimals = asset.unit?.magnitude
  if (!asset.assetReference || decimals === undefined) throw new Error('missing token magnitude')
  return {
    type: 'token',
    tokenId: asset.assetReference,
    operations: encodeTokenTransferOperations({ recipient, amount, decimals, memo }),
  }
}
