import { createBaseCoinApi } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isValidAddressForCurrency } from './address/currency-codec.ts'
import type { BitcoinIntent } from './coin-api/bitcoin-intent.ts'
import { estimateFees } from './coin-api/estimate-fees.ts'
import { getBlock } from './coin-api/get-block.ts'
import { listOperations } from './coin-api/list-operations.ts'
import { validateIntent } from './coin-api/validate-intent.ts'

/** Works on single addresses, for whoever has no account with an extended public key. */
export const bitcoinApi: CoinApi<BitcoinIntent> = {
  ...createBaseCoinApi(),
  validateAddress: ({ currencyId }, address) => isValidAddressForCurrency(address, currencyId),
  getBlock,
  listOperations,
  estimateFees,
  validateIntent,
}
