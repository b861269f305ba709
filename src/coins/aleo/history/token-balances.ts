import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Balance, BalanceOptions } from '#core/model/coin-api.ts'
import { CREDITS } from '../modes.ts'
import { listTransactions, PAGE_SIZE, readInteger, readMapping } from '../node/ask-node.ts'
import { TOKEN_BALANCES } from '../token-program.ts'

/** Each sync asks twice: for the history itself, and for the tokens in it. */
export const readTransactions = createAsyncCache(listTransactions, undefined, { ttl: 1000 })

/** What everybody can see of the account's tokens. */
export async function getTokenBalances(
  currencyId: string,
  address: string,
  { knownAssets = [], scanAssetsMinHeight = 0 }: BalanceOptions = {},
): Promise<Balance[]> {
  const known = knownAssets.flatMap(({ assetReference }) => assetReference ?? [])
  const met = await listPrograms(currencyId, address, scanAssetsMinHeight)
  const isWanted = chooseTokens(currencyId)
  const listed = await mapWithConcurrencyLimit(4, met, async program =>
    !known.includes(program) && (await isWanted(program)) ? [program] : [],
  )
  return mapWithConcurrencyLimit(4, [...known, ...listed.flat()], async assetReference => {
    const balance = await readMapping(currencyId, TOKEN_BALANCES, address, assetReference)
    return { value: readInteger(balance ?? 0), asset: { type: 'token', assetReference } }
  })
}

/** Those that have moved something for the address, beside the chain's own one. */
async function listPrograms(currencyId: string, address: string, minHeight: number) {
  const found = await readAllPages(async (offset = '0') => {
    const { transactions, hasNext } = await readTransactions(currencyId, address, Number(offset))
    const items = transactions.filter(({ block_number }) => block_number >= minHeight)
    const isLast = !hasNext || items.length < transactions.length
    return { items, next: isLast ? undefined : String(Number(offset) + PAGE_SIZE) }
  })
  const programs = new Set(found.map(({ program_id }) => program_id))
  programs.delete(CREDITS)
  return [...programs]
}
