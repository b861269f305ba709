import type { Asset } from '#core/model/coin-api.ts'
import { DECIMALS } from './config.ts'

/** As Horizon names what an amount is of. */
export type AssetRecord = {
  asset_type?: string
  asset_code?: string
  asset_issuer?: string
}

export const COIN: Asset = { type: 'native' }

export function readAsset({ asset_type, asset_code, asset_issuer }: AssetRecord): Asset {
  if (asset_type === 'native' || !asset_code || !asset_issuer) return COIN
  return { type: 'token', assetReference: asset_code, assetOwner: asset_issuer }
}

/** "native", or "USDC:G…". */
export function readAssetName(name: string): Asset {
  const [asset_code, asset_issuer] = name.split(':')
  return asset_issuer ? readAsset({ asset_code, asset_issuer }) : COIN
}

/** From a decimal text. */
export function toStroops(text: string): bigint {
  const [whole = '', part = ''] = text.split('.')
  if (!/^\d+$/.test(whole) || !/^\d*$/.test(part) || part.length > DECIMALS) {
    throw new Error(`${text} is no amount`)
  }
  return BigInt(whole + part.padEnd(DECIMALS, '0'))
}
