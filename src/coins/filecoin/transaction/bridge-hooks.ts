import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'

export const filecoinBridgeHooks: GenericBridgeHooks = {
  ...tokensByAddress('filecoin'),
  modes: {},
  feeAmounts: ['gasFeeCap', 'gasPremium', 'gasLimit'],
  // Balances of tokens are asked for one by one.
  balanceOptions: {},
  syncVersion: '1',
}
