import { Address } from '@ton/core'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { fetchTonAccountInfo } from '../node/account-info.ts'
import { askNode } from '../node/ask-node.ts'

type JettonWallets = { jetton_wallets: { address: string; balance: string; jetton: string }[] }

const PAGE_SIZE = 500

export async function getTonBalances(context: CoinApiContext, address: string): Promise<Balance[]> {
  const [{ balance }, wallets] = await Promise.all([
    fetchTonAccountInfo(context, address),
    listJettonWallets(context, address),
  ])
  return [
    { value: BigInt(balance), asset: { type: 'native' } },
    ...wallets.map(({ address: jettonWallet, balance, jetton }) => ({
      value: BigInt(balance),
      asset: toJetton(jetton),
      details: { jettonWallet },
    })),
  ]
}

function listJettonWallets(context: CoinApiContext, owner: string) {
  return readAllPages(async offset => {
    const { jetton_wallets: items } = await askNode<JettonWallets>(context, '/jetton/wallets', {
      owner_address: owner,
      exclude_zero_balance: true,
      limit: PAGE_SIZE,
      offset,
    })
    const next = String(Number(offset ?? 0) + items.length)
    return items.length < PAGE_SIZE ? { items } : { items, next }
  })
}

/** Token lists have the master contract's address in its readable form. */
export const toJetton = (master: string) => ({
  type: 'jetton',
  assetReference: Address.parse(master).toString(),
})
