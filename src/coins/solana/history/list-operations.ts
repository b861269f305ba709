import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askNode, COMMITMENT, findTransaction } from '../node/ask-node.ts'
import { readSolanaConfig } from '../node/clusters.ts'
import type { ParsedTransaction } from '../node/parsed-transaction.ts'
import { tokenPrograms } from '../node/programs.ts'
import { listAssociatedHoldings } from './balances.ts'
import { toChainOperations } from './chain-operations.ts'

type SignatureInfo = { signature: string; slot: number; blockTime?: number | null }

const PAGE_SIZE = 200
const SIGNATURES_AT_ONCE = 1000
const REQUESTS_AT_ONCE = 8
const DAY = 24 * 60 * 60

/** Newest first; the cursor is the last transaction of the page before. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = PAGE_SIZE }: PageOptions,
): Promise<Page<ChainOperation>> {
  const list = cursor ? listSignatures : listSignatures.force
  const all = await list(context, address, minHeight)
  const start = cursor ? all.findIndex(({ signature }) => signature === cursor) + 1 : 0
  const infos = all.slice(start, start + limit)
  const operations = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, infos, async info => {
    const transaction = await readTransaction(context, info)
    return transaction ? toChainOperations(transaction, address) : []
  })
  const { token2022Enabled } = await readSolanaConfig(context)
  const items = operations
    .flat()
    // Without the balances, their history would tell of tokens that are nowhere.
    .filter(({ asset }) => token2022Enabled || asset.type !== 'spl-token-2022')
  const next = start + limit < all.length ? infos.at(-1)?.signature : undefined
  return { items, ...(next && { next }) }
}

/**
 * Who sends tokens names the account that holds them, not its owner. The list is kept for the pages
 * that follow the first one.
 */
const listSignatures = createAsyncCache(
  async (context: CoinApiContext, address: string, minHeight: number): Promise<SignatureInfo[]> => {
    const addresses = await listHistoryAddresses(context, address)
    const lists = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, addresses, one =>
      listSignaturesOf(context, one, minHeight),
    )
    const bySignature = new Map(lists.flat().map(info => [info.signature, info]))
    return [...bySignature.values()].sort((a, b) => b.slot - a.slot)
  },
  ({ currencyId }, address, minHeight) => `${currencyId} ${address} ${minHeight}`,
)

export async function listHistoryAddresses(
  context: CoinApiContext,
  address: string,
): Promise<string[]> {
  const holdings = await Promise.all(
    tokenPrograms.map(program => listAssociatedHoldings(context, address, program)),
  )
  return [address, ...holdings.flat().map(holding => holding.address)]
}

const listSignaturesOf = (context: CoinApiContext, address: string, minHeight: number) =>
  readAllPages(async before => {
    const page = await askNode<SignatureInfo[]>(context, 'getSignaturesForAddress', address, {
      ...COMMITMENT,
      limit: SIGNATURES_AT_ONCE,
      ...(before && { before }),
    })
    const items = page.filter(({ slot }) => slot >= minHeight)
    const last = items.length < SIGNATURES_AT_ONCE ? undefined : items.at(-1)
    return { items, ...(last && { next: last.signature }) }
  })

async function readTransaction(
  context: CoinApiContext,
  { signature, blockTime }: SignatureInfo,
): Promise<ParsedTransaction | undefined> {
  const found = await findTransaction(context, signature)
  if (found) return found
  // Some nodes forget old ones. A young one is on its way to this node, and must not be passed over.
  if ((blockTime ?? 0) > Date.now() / 1000 - DAY) {
    throw new Error(`The node does not have ${signature} yet`)
  }
  return undefined
}
