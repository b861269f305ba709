import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { getFromNode, type NodeNumber } from './ask-node.ts'

/** In sun. The chain's members vote on them from time to time. */
export type Prices = {
  /** For a byte that no bandwidth covers. */
  byte: bigint
  energy: bigint
  memo: bigint
  /** For opening the recipient's account: always, and what comes on top without staked bandwidth. */
  newAccount: bigint
  newAccountBytes: bigint
}

export const fetchPrices = createAsyncCache(
  async (context: CoinApiContext): Promise<Prices> => {
    const answer = await getFromNode<{ chainParameter: { key: string; value?: NodeNumber }[] }>(
      context,
      '/wallet/getchainparameters',
    )
    const values = new Map(answer.chainParameter.map(({ key, value = 0 }) => [key, value]))
    const read = (key: string) => {
      const value = values.get(key)
      if (value === undefined) throw new Error(`The node does not tell ${key}`)
      return exactNumber.parse(value)
    }
    return {
      byte: read('getTransactionFee'),
      energy: read('getEnergyFee'),
      memo: read('getMemoFee'),
      newAccount: read('getCreateNewAccountFeeInSystemContract'),
      newAccountBytes: read('getCreateAccountFee'),
    }
  },
  ({ currencyId }) => currencyId,
)
