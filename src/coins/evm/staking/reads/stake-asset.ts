import type { Asset } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig } from '../../config.ts'

export function getCoinAsset({ name, unit }: EvmCurrencyConfig): Asset {
  return { type: 'native', name, unit }
}
