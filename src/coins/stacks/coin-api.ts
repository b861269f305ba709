import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Balance, CoinApi } from '#core/model/coin-api.ts'
import { isStacksAddress } from './address.ts'
import { getStacksBlock } from './history/blocks.ts'
import { listStacksOperations } from './history/list-operations.ts'
import type { StacksIntent } from './intent.ts'
import {
  fetchFungibleTokenBalances,
  fetchNextNonce,
  fetchStacksBlock,
  fetchStxBalance,
  hasStacksTransaction,
} from './node/ask-indexer.ts'
import { fetchTokenDecimals } from './node/read-contract.ts'
import { getStacksStakes } from './staking/stakes.ts'
import { broadcast } from './transaction/broadcast.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { combine, hashSigned } from './transaction/encode-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const stacksApi: CoinApi<StacksIntent> = {
  ...createBaseCoinApi(),
  lastBlock: () => fetchStacksBlock('latest'),
  getBlock: (_context, height) => getStacksBlock(height),
  getBlockInfo: (_context, height) => fetchStacksBlock(height),
  getBalance: withoutOptions((_context, address) => getBalance(address)),
  listOperations: (_context, address, options) => listStacksOperations(address, options),
  getStakes: async (_context, address) => ({ items: await getStacksStakes(address) }),
  getNextSequence: (_context, address) => fetchNextNonce(address),
  getTokenDecimals: (_context, { assetReference = '' }) => fetchTokenDecimals(assetReference),
  validateAddress: (_context, address) => isStacksAddress(address),
  estimateFees,
  validateIntent,
  craftTransactionData: () => ({ type: 'stacks-pox' }),
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction: (_context, id) => hasStacksTransaction(id),
}

/** The whole balance first, then the stake in it, and the tokens. */
async function getBalance(address: string): Promise<Balance[]> {
  const [{ balance, locked }, tokens, stakes] = await Promise.all([
    fetchStxBalance(address),
    fetchFungibleTokenBalances(address),
    getStacksStakes(address),
  ])
  const staked = stakes.reduce((sum, { amount }) => sum + amount, 0n)
  // The stake was read last: a block may have come in between.
  const justLocked = positive(staked - locked)
  return [
    { value: balance, asset: { type: 'native' }, locked: locked + justLocked },
    ...stakes.map(stake => ({
      value: stake.amount,
      locked: stake.amount,
      asset: stake.asset,
      stake,
    })),
    ...tokens.map(({ token, balance: value }) =>
      toldBalance({ type: 'sip010', assetReference: token }, value),
    ),
  ]
}
