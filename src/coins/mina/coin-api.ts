import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import { log } from '#core/log/log.ts'
import type { AccountInfo, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { isValidMinaAddress } from './address.ts'
import { listOperations } from './history/list-operations.ts'
import { fetchBalance, fetchDelegate, fetchLastBlock } from './node/ask-node.ts'
import { getValidators } from './staking/validators.ts'
import { broadcast, hasTransaction } from './transaction/broadcast.ts'
import { combine, craftTransaction } from './transaction/craft-transaction.ts'
import { hashSigned } from './transaction/encode-transaction.ts'
import { estimateFees, getNextSequence } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const minaApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchLastBlock,
  getBalance: withoutOptions(async (context, address) => {
    const { total, liquid } = await fetchBalance(context, address)
    return [{ value: total, asset: { type: 'native' }, locked: total - liquid }]
  }),
  listOperations,
  getAccountInfo,
  getValidators: (context, { cursor } = {}) => getValidators(context, cursor),
  getNextSequence,
  validateAddress: (_context, address) => isValidMinaAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}

/** Another node tells it. When that one is silent, the account keeps what was known. */
async function getAccountInfo(context: CoinApiContext, address: string): Promise<AccountInfo> {
  try {
    const delegate = await fetchDelegate(context, address)
    return { type: 'mina', delegate, isOwn: delegate === address }
  } catch (error) {
    log('warn', 'mina: failed to fetch staking resources, keeping the previous ones', error)
    return { type: 'unknown' }
  }
}
