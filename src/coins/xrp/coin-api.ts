import { isValidClassicAddress } from 'ripple-address-codec'
import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { Balance, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { listTransactionsPage } from './history/list-operations.ts'
import type { XrpIntent } from './intent.ts'
import { fetchAccountInfo } from './node/account-info.ts'
import { hasTransaction } from './node/ask-node.ts'
import { getLedger } from './node/ledgers.ts'
import { fetchNetworkInfo } from './node/network-info.ts'
import { hashSignedTransaction, submitSignedTransaction } from './transaction/broadcast.ts'
import { combine, craftRawTransaction } from './transaction/combine.ts'
import { craftPayment, getNextSequence } from './transaction/craft-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const xrpApi: CoinApi<XrpIntent> = {
  ...createBaseCoinApi(),
  lastBlock: async context => (await getLedger(context, 'validated')).info,
  getBlockInfo: async (context, height) => (await getLedger(context, height)).info,
  getBlock: (context, height) => getLedger(context, height, { withTransactions: true }),
  getBalance: withoutOptions(getBalance),
  listOperations: listTransactionsPage,
  getNextSequence,
  validateAddress: (_context, address) => isValidClassicAddress(address),
  estimateFees: async context => ({ value: (await fetchNetworkInfo(context)).fee }),
  validateIntent,
  craftTransaction: craftPayment,
  craftRawTransaction,
  combine,
  broadcast: submitSignedTransaction,
  hashOf: (_context, signed) => hashSignedTransaction(signed),
  hasTransaction,
}

async function getBalance(context: CoinApiContext, address: string): Promise<Balance[]> {
  const [{ balance, ownerCount }, { reserveBase, reserveIncrement }] = await Promise.all([
    fetchAccountInfo(context, address),
    fetchNetworkInfo(context),
  ])
  const locked = balance === '0' ? 0n : reserveBase + reserveIncrement * BigInt(ownerCount)
  return [{ value: BigInt(balance), asset: { type: 'native' }, locked }]
}
