import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { BlockInfo, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { isLedgerAccount } from './address.ts'
import { listOperations } from './history/list-operations.ts'
import { askCanister, readIndexHeight } from './node/ask-canister.ts'
import { getBalance } from './node/canisters.ts'
import { TRANSFER_FEE } from './staking/neurons.ts'
import { findTransfer, hashSigned, sendTransfer } from './transaction/broadcast.ts'
import { combine, craftTransaction, type IcpIntent } from './transaction/craft-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'
import { isTransfer } from './transaction.ts'

export const icpApi: CoinApi<IcpIntent> = {
  ...createBaseCoinApi(),
  lastBlock,
  getBalance: withoutOptions(async (context, address) => {
    const value = await askCanister<bigint>(context, getBalance, address.toLowerCase())
    return [{ value, asset: { type: 'native' } }]
  }),
  listOperations,
  validateAddress: (_context, address) => isLedgerAccount(address),
  estimateFees: (_context, { type }) => ({ value: isTransfer(type) ? TRANSFER_FEE : 0n }),
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, { pubkey } = {}) =>
    combine(unsigned, signatures, pubkey),
  broadcast: sendTransfer,
  hashOf: (_context, signed) => hashSigned(signed),
  findBroadcast: findTransfer,
}

/** The index is a little behind the ledger, and all that the wallet reads comes from it. */
async function lastBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { height, time } = await readIndexHeight(context)
  return { height: height - 1, hash: '', time: new Date(time) }
}
