import { createBaseCoinApi } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { isVechainAddress } from './address.ts'
import { getBalances, getTokenDecimals } from './history/balances.ts'
import { getBlock, getBlockInfo } from './history/blocks.ts'
import { listOperations } from './history/list-operations.ts'
import { getVechainLastBlock, hasTransaction, submitVechainTransaction } from './node/ask-node.ts'
import { craftTransaction, estimateFees } from './transaction/build-transaction.ts'
import { addSignature, hashSigned } from './transaction/encode-transaction.ts'
import { craftRawTransaction } from './transaction/raw-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const vechainApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: getVechainLastBlock,
  getBlockInfo,
  getBlock,
  getBalance: getBalances,
  listOperations,
  getTokenDecimals,
  validateAddress: (_context, address) => isVechainAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  craftRawTransaction,
  combine: (_context, unsigned, signatures) => addSignature(unsigned, signatures),
  broadcast: submitVechainTransaction,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}
