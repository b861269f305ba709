import type { Asset } from '#core/model/coin-api.ts'
import { safeEip55 } from '../address.ts'
import type { Logger } from '../config.ts'

export function toTokenAssets(contracts: Set<string>, logger: Logger): Asset[] {
  return [...contracts]
    .filter(contract => contract)
    .map(contract => ({ type: 'erc20', assetReference: safeEip55(contract, logger) }))
}
