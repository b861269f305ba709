import { UntrueChainData } from '#core/errors/coin-errors.ts'
import type { Asset } from '#core/model/coin-api.ts'
import type { ChainModule } from './chain-module.ts'

/**
 * A list of tokens says where the point stands in an amount. With another place than the chain's, the
 * user would type 1 and sign 100.
 */
export async function checkTokenDecimals(
  { api, context }: Pick<ChainModule, 'api' | 'context'>,
  asset: Asset,
): Promise<void> {
  if (asset.type === 'native' || !asset.unit) return
  const decimals = await api.getTokenDecimals?.(context, asset)
  if (decimals !== undefined && decimals !== asset.unit.magnitude) throw new UntrueChainData()
}
