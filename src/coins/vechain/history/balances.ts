import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import { writeContractWord } from '#core/encoding/contract-call.ts'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Asset, Balance, BalanceOptions, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { fetchTokenTransfers, getVechainAccount, tryClauses } from '../node/ask-node.ts'
import { vthoAsset } from '../vtho.ts'
import { readTokenTransfer } from './list-operations.ts'

export async function getBalances(
  context: CoinApiContext,
  address: string,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const [{ balance, energy }, tokens] = await Promise.all([
    getVechainAccount(context, address),
    listTokens(context, address, options),
  ])
  return [
    { value: exactNumber.parse(balance), asset: { type: 'native' } },
    // It grows by itself in accounts that stake, which no transaction tells.
    { value: exactNumber.parse(energy), asset: vthoAsset },
    ...(await fetchTokenBalances(context, address, tokens)),
  ]
}

const DECIMALS = '0x313ce567'

/** As the token's own contract tells it. */
export async function getTokenDecimals(
  context: CoinApiContext,
  { assetReference }: Asset,
): Promise<number | undefined> {
  if (!assetReference) return undefined
  const [answer] = await tryClauses(context, [{ to: assetReference, value: 0n, data: DECIMALS }])
  return answer && !answer.reverted && answer.data !== '0x' ? Number(answer.data) : undefined
}

async function listTokens(
  context: CoinApiContext,
  address: string,
  { knownAssets = [], scanAssetsMinHeight: fromBlock = 0 }: BalanceOptions,
): Promise<string[]> {
  const logs = await readAllPages(async (at = '0') => {
    const offset = Number(at)
    const items = await fetchTokenTransfers(context, address, { fromBlock, offset })
    return { items, ...(items.length > 0 && { next: String(offset + items.length) }) }
  })
  const moved = await readRecords('vechain', logs, log => {
    const move = readTokenTransfer(log)
    return move ? [move.asset] : []
  })
  const assets = [...knownAssets, ...moved]
  const contracts = new Set(assets.map(({ assetReference = '' }) => assetReference.toLowerCase()))
  contracts.delete(vthoAsset.assetReference.toLowerCase())
  const isWanted = chooseTokens('vechain', knownAssets)
  const found = await mapWithConcurrencyLimit(5, [...contracts], async contract =>
    (await isWanted(contract)) ? [contract] : [],
  )
  return found.flat()
}

const BALANCE_OF = '0x70a08231'

/** A contract that breaks off or is no more hides no other token. */
async function fetchTokenBalances(
  context: CoinApiContext,
  address: string,
  contracts: string[],
): Promise<Balance[]> {
  if (contracts.length === 0) return []
  const data = BALANCE_OF + writeContractWord(address)
  const clauses = contracts.map(to => ({ to, value: 0n, data }))
  const answers = await tryClauses(context, clauses)
  if (answers.length === 0) throw new Error(`${contracts[0]} tells no balance`)
  const balances = contracts.slice(0, answers.length).map((assetReference, index) => {
    const { reverted = true, data = '0x' } = answers[index] ?? {}
    const value = reverted || data === '0x' ? undefined : exactNumber.parse(data)
    return toldBalance({ type: vthoAsset.type, assetReference }, value)
  })
  // The node tries nothing behind a call that breaks off.
  const others = contracts.slice(answers.length)
  return [...balances, ...(await fetchTokenBalances(context, address, others))]
}
