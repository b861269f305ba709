import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { vtho, vthoAsset } from '../vtho.ts'

export const vechainBridgeHooks: GenericBridgeHooks = {
  modes: {},
  feeAmounts: ['gas', 'gasPriceCoef'],
  feeAsset: vthoAsset,
  balanceOptions: {},
  ...tokensByAddress('vechain'),
  buildAccountShape: () => ({ feesCurrency: vtho }),
}
