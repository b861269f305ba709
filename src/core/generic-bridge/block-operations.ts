import type { Asset, BlockOperation } from '#core/model/coin-api.ts'

/** A payment as a block tells it: once for each side. */
export const listTransfer = (
  from: string,
  to: string,
  asset: Asset,
  amount: bigint,
): BlockOperation[] => [
  { type: 'transfer', address: from, peer: to, asset, amount: -amount },
  { type: 'transfer', address: to, peer: from, asset, amount },
]
