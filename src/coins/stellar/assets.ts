import { z } from 'zod'
import type { Asset } from '#core/model/coin-api.ts'
import { DECIMALS } from './config.ts'

const text = z.string().nullish()

/** As Horizon names what an amount is of. */
export const assetFields = { asset_type: text, asset_code: text, asset_issuer: text }
const assetRecord = z.object(assetFields)
export type AssetRecord = z.infer<typeof assetRecord>

export const COIN: Asset = { type: 'native' }

/** What does not say what it is of must not count as coins. */
export function readAsset({ asset_type, asset_code, asset_issuer }: AssetRecord): Asset {
  if (asset_type === 'native') return COIN
  if (!asset_code || !asset_issuer) throw new Error('Horizon tells an amount and not of what')
  return { type: 'token', assetReference: asset_code, assetOwner: asset_issuer }
}

/** "native", or "USDC:G…". */
export function readAssetName(name: string): Asset {
  const [asset_code, asset_issuer] = name.split(':')
  return readAsset(name === 'native' ? { asset_type: name } : { asset_code, asset_issuer })
}

/** From a decimal text. What is missing is no 0. */
export function toStroops(text: string | null | undefined): bigint {
  if (typeof text !== 'string') throw new Error('An amount is missing')
  const [whole = '', part = ''] = text.split('.')
  if (!/^\d+$/.test(whole) || !/^\d*$/.test(part) || part.length > DECIMALS) {
    throw new Error(`${text} is no amount`)
  }
  return BigInt(whole + part.padEnd(DECIMALS, '0'))
}
