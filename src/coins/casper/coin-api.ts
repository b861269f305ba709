import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isValidCasperAddress } from './address.ts'
import { listOperations } from './history/list-operations.ts'
import {
  fetchCasperBalance,
  fetchCasperLatestBlock,
  hasTransaction,
  putCasperTransaction,
} from './node/ask-node.ts'
import { combine, craftTransaction, hashOf } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const casperApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchCasperLatestBlock,
  getBalance: withoutOptions(async (context, address) => [
    { value: await fetchCasperBalance(context, address), asset: { type: 'native' } },
  ]),
  listOperations,
  validateAddress: (_context, address) => isValidCasperAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast: (context, signed) => putCasperTransaction(context, JSON.parse(signed)),
  hashOf: (_context, signed) => hashOf(signed),
  hasTransaction,
}
