import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { getTonBalances } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import type { TonIntent } from './intent.ts'
import { fetchTonAccountInfo } from './node/account-info.ts'
import { askNode } from './node/ask-node.ts'
import { fetchLatestBlock } from './node/latest-block.ts'
import { broadcast, hashMessage, hasTransaction } from './transaction/broadcast.ts'
import { combine } from './transaction/combine.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { estimateTonFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'
import { readAddress } from './wallet-contract.ts'

type JettonMasters = { jetton_masters: { jetton_content?: { decimals?: string } }[] }

export const tonApi: CoinApi<TonIntent> = {
  ...createBaseCoinApi(),
  lastBlock: fetchLatestBlock,
  getBalance: withoutOptions(getTonBalances),
  listOperations,
  getNextSequence: async (context, address) =>
    BigInt((await fetchTonAccountInfo(context, address)).seqno),
  async getTokenDecimals(context, { assetReference: address }) {
    const { jetton_masters: masters } = await askNode<JettonMasters>(context, '/jetton/masters', {
      address,
    })
    // Many jettons keep it in a file outside the chain.
    const { decimals } = masters[0]?.jetton_content ?? {}
    return decimals === undefined ? undefined : Number(decimals)
  },
  validateAddress: (_context, address) => !!readAddress(address),
  estimateFees: estimateTonFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashMessage(signed),
  hasTransaction,
}
