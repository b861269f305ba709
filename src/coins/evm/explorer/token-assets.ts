import type { Asset, ChainOperation } from '#core/model/coin-api.ts'

/** Each token once, in the order in which it first appears. */
export function listTokenAssets(operations: ChainOperation[]): Asset[] {
  const byContract = new Map(operations.map(({ asset }) => [asset.assetReference, asset]))
  return [...byContract.values()].filter(({ assetReference }) => assetReference)
}
