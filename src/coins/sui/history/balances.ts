import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { paginateWithCursorRestart } from '../node/paginate-with-cursor-restart.ts'
import { askSuiNode } from '../node/sui-node.ts'
import { SUI_COIN_TYPE, shortenTypeTagAddresses } from '../node/type-tags.ts'
import { listStakedSui } from '../staking/stakes.ts'

const PAGE_SIZE = 50

/** The coins first, then the stakes, which are no part of them, then the tokens. */
export function getAccountBalances(context: CoinApiContext, owner: string): Promise<Balance[]> {
  return askSuiNode(context, async ({ client }) => {
    const [held, stakes] = await Promise.all([
      paginateWithCursorRestart('balances', async cursor => {
        const page = await client.core.listBalances({ owner, limit: PAGE_SIZE, cursor })
        return { ...page, items: page.balances }
      }),
      listStakedSui(client, owner),
    ])
    const balances = held.map(({ coinType, balance, addressBalance }) => ({
      coinType: shortenTypeTagAddresses(coinType),
      value: exactNumber.parse(balance),
      fundsInAddressBalance: BigInt(addressBalance),
    }))
    const coins = balances.find(({ coinType }) => coinType === SUI_COIN_TYPE)
    const { value = 0n, fundsInAddressBalance = 0n } = coins ?? {}
    return [
      { value, asset: { type: 'native' }, details: { fundsInAddressBalance } },
      ...stakes.map(({ id, principal }) => ({
        value: principal,
        locked: principal,
        asset: { type: 'native' },
        stake: {
          uid: id,
          address: owner,
          state: 'active',
          asset: { type: 'native' },
          amount: principal,
          actions: ['undelegate'],
        },
      })),
      ...balances
        .filter(balance => balance !== coins)
        .map(({ coinType, value }) => ({ value, asset: toAsset(coinType) })),
    ]
  })
}

export const toAsset = (coinType: string) =>
  coinType === SUI_COIN_TYPE ? { type: 'native' } : { type: 'token', assetReference: coinType }
