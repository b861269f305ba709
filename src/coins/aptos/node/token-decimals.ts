import type { Asset, CoinApiContext } from '#core/model/coin-api.ts'
import { view } from './ask-node.ts'

export async function getTokenDecimals(
  context: CoinApiContext,
  { type, assetReference = '' }: Asset,
): Promise<number> {
  const [decimals] =
    type === 'coin'
      ? await view(context, '0x1::coin::decimals', [], [assetReference])
      : await view(
          context,
          '0x1::fungible_asset::decimals',
          [assetReference],
          ['0x1::fungible_asset::Metadata'],
        )
  return Number(decimals)
}
