import { createBaseCoinApi } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { readFilecoinAddress } from './address.ts'
import { getBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import { fetchFilecoinNetworkStatus } from './node/ask-explorer.ts'
import { broadcast, combine, findBroadcast, isDisplaced } from './transaction/broadcast.ts'
import { craftTransaction, estimateFees, getNextSequence } from './transaction/build-message.ts'
import { hashSigned } from './transaction/encode-message.ts'
import { validateIntent } from './transaction/validate-intent.ts'

/** The first block's time, in milliseconds, and how long each one takes. */
const [GENESIS, BLOCK_TIME] = [1_598_306_400_000, 30_000]

export const filecoinApi: CoinApi = {
  ...createBaseCoinApi(),
  async lastBlock() {
    const { current_block_identifier: block } = await fetchFilecoinNetworkStatus()
    // The chain counts moments, whether somebody makes a block in them or not.
    return {
      height: block.index,
      hash: block.hash ?? '',
      time: new Date(GENESIS + block.index * BLOCK_TIME),
    }
  },
  getBalance: (_context, address, options) => getBalances(address, options),
  listOperations: (_context, address, options) => listOperations(address, options),
  getNextSequence,
  validateAddress: (_context, address) => readFilecoinAddress(address) !== undefined,
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => combine(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  findBroadcast,
  isDisplaced,
}
