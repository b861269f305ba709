import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { Balance, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { readAddress } from './address.ts'
import { COIN } from './assets.ts'
import { DECIMALS } from './config.ts'
import { getBlock } from './history/blocks.ts'
import { listOperations } from './history/list-operations.ts'
import { fetchAccount, listHoldings } from './node/accounts.ts'
import { fetchFeeStats } from './node/fees.ts'
import { fetchLastLedger, fetchLedger } from './node/ledgers.ts'
import { broadcast, combine, hashSigned, hasTransaction } from './transaction/broadcast.ts'
import { craftTransaction, getNextSequence } from './transaction/craft-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const stellarApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchLastLedger,
  getBlockInfo: (context, height) => fetchLedger(context, height, 'getBlockInfo'),
  getBlock,
  getBalance: withoutOptions(getBalance),
  listOperations,
  getNextSequence,
  getTokenDecimals: () => DECIMALS,
  validateAddress: (_context, address) => readAddress(address) !== undefined,
  async estimateFees(context) {
    const { recommendedFee, congestion } = await fetchFeeStats(context)
    return { value: recommendedFee, parameters: { congestion } }
  },
  validateIntent,
  craftTransaction,
  combine: (_context, payload, signatures, options) => combine(payload, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}

async function getBalance(context: CoinApiContext, address: string): Promise<Balance[]> {
  const account = await fetchAccount(context, address)
  if (!account) return [{ value: 0n, asset: COIN, locked: 0n }]
  return listHoldings(account).map(({ room: _room, ...balance }) => balance)
}
