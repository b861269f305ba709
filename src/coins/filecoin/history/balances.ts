import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Asset, Balance, BalanceOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import {
  fetchFilecoinBalance,
  fetchFilecoinErc20Balance,
  fetchFilecoinErc20TxsPage,
  PAGE_SIZE,
  tokenRecord,
} from '../node/ask-explorer.ts'

export async function getBalances(
  address: string,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const { knownAssets = [], scanAssetsMinHeight = 0 } = options
  const [{ total_balance, spendable_balance }, tokens] = await Promise.all([
    fetchFilecoinBalance(address),
    listTokens(address, knownAssets, scanAssetsMinHeight),
  ])
  const locked = positive(total_balance - spendable_balance)
  return [
    { value: total_balance, asset: { type: 'native' }, locked },
    ...(await mapWithConcurrencyLimit(5, tokens, async contract =>
      toldBalance(
        { type: 'erc20', assetReference: contract },
        await fetchFilecoinErc20Balance(address, contract),
      ),
    )),
  ]
}

const ofToken = tokenRecord.pick({ contract_address: true })

async function listTokens(address: string, known: Asset[], fromHeight: number): Promise<string[]> {
  const contracts = new Set(known.map(({ assetReference = '' }) => assetReference.toLowerCase()))
  const met = new Set<string>()
  await readAllPages(async (cursor = '0') => {
    const offset = Number(cursor)
    const page = await fetchFilecoinErc20TxsPage(address, { fromHeight, offset })
    const named = await readRecords('filecoin', page, record => [ofToken.parse(record)])
    for (const { contract_address } of named) met.add(contract_address.toLowerCase())
    const isLast = page.length < PAGE_SIZE
    return { items: page.slice(0, 1), next: isLast ? undefined : String(offset + PAGE_SIZE) }
  })
  const isWanted = chooseTokens('filecoin')
  await mapWithConcurrencyLimit(5, [...met], async contract => {
    if (await isWanted(contract)) contracts.add(contract)
  })
  return [...contracts]
}
