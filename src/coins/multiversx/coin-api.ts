import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isValidMultiversxAddress } from './address.ts'
import { getMultiversxBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import { getAccount, getLatestBlock, readAccount } from './node/ask-api.ts'
import { getTokenDecimals } from './node/tokens.ts'
import { hasTransaction } from './node/transactions.ts'
import { getValidators } from './staking/providers.ts'
import { broadcast } from './transaction/broadcast.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { hashSigned } from './transaction/encode-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const multiversxApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: getLatestBlock,
  getBalance: withoutOptions(getMultiversxBalances),
  getAccountInfo: async (context, address) => ({
    type: 'multiversx',
    sequence: Number((await readAccount(context, address)).nonce),
  }),
  listOperations,
  getStakes: async (context, address) => ({
    items: (await getMultiversxBalances(context, address)).flatMap(({ stake }) => stake ?? []),
  }),
  getValidators: async context => ({ items: await getValidators(context) }),
  getNextSequence: async (context, address) => (await getAccount(context, address)).nonce,
  getTokenDecimals,
  validateAddress: (_context, address) => isValidMultiversxAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
