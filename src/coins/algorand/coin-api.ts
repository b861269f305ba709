import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { Balance, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { getAccountInfo } from './account.ts'
import { readAddress } from './address.ts'
import { COIN, toAsset } from './assets.ts'
import { listOperations } from './history/list-operations.ts'
import { type AssetHolding, fetchAccount, fetchAssetDecimals } from './node/accounts.ts'
import { fetchLastRound, fetchRound } from './node/rounds.ts'
import { broadcast, combine, hashOf, hasTransaction } from './transaction/broadcast.ts'
import { craftTransaction, estimateFees } from './transaction/craft-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const algorandApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchLastRound,
  getBlockInfo: fetchRound,
  getBalance: withoutOptions(getBalance),
  listOperations,
  getAccountInfo,
  getTokenDecimals: async (context, { assetReference }) =>
    assetReference ? fetchAssetDecimals(context, assetReference) : undefined,
  validateAddress: (_context, address) => readAddress(address) !== undefined,
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, transaction, signatures) => combine(transaction, signatures),
  broadcast,
  hashOf: (_context, signed) => hashOf(signed),
  hasTransaction,
}

/** The history knows of rewards only once they are claimed. */
async function getBalance(context: CoinApiContext, address: string): Promise<Balance[]> {
  const account = await fetchAccount(context, address)
  const { amount, 'pending-rewards': rewards, 'min-balance': reserve, assets = [] } = account
  return [
    {
      value: exactNumber.parse(amount) - exactNumber.parse(rewards),
      asset: COIN,
      locked: exactNumber.parse(reserve),
    },
    ...assets.map(toBalance),
  ]
}

/** Without its number, a known asset would read 0: better no answer. */
function toBalance({ 'asset-id': id, amount, 'is-frozen': isFrozen }: AssetHolding): Balance {
  if (!id) throw new Error('The node tells a balance and not of what')
  const asset = toAsset(String(id))
  if (amount === null || amount === undefined) return { value: 0n, asset, isUntold: true }
  const value = exactNumber.parse(amount)
  return { value, asset, locked: isFrozen ? value : 0n }
}
