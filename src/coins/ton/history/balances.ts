import { Address } from '@ton/core'
import { z } from 'zod'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { fetchTonAccountInfo } from '../node/account-info.ts'
import { askNode } from '../node/ask-node.ts'

/** One that does not tell its balance keeps the known one. */
const jettonWallets = z.array(
  z.object({
    jetton: z.string(),
    balance: exactNumber.nullable().catch(null),
    address: z.string().nullable().catch(null),
  }),
)

const PAGE_SIZE = 500

export async function getTonBalances(context: CoinApiContext, address: string): Promise<Balance[]> {
  const [{ balance }, wallets] = await Promise.all([
    fetchTonAccountInfo(context, address),
    listJettonWallets(context, address),
  ])
  return [
    { value: exactNumber.parse(balance), asset: { type: 'native' } },
    ...wallets.map(({ address: jettonWallet, balance, jetton }) => ({
      ...toldBalance(toJetton(jetton), balance),
      ...(jettonWallet && { details: { jettonWallet } }),
    })),
  ]
}

function listJettonWallets(context: CoinApiContext, owner: string) {
  return readAllPages(async offset => {
    const params = { owner_address: owner, exclude_zero_balance: true, limit: PAGE_SIZE, offset }
    const answer = await askNode<{ jetton_wallets: unknown }>(context, '/jetton/wallets', params)
    const items = jettonWallets.parse(answer.jetton_wallets)
    const next = String(Number(offset ?? 0) + items.length)
    return items.length < PAGE_SIZE ? { items } : { items, next }
  })
}

/** Token lists have the master contract's address in its readable form. */
export const toJetton = (master: string) => ({
  type: 'jetton',
  assetReference: Address.parse(master).toString(),
})
