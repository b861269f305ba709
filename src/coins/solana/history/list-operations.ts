import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { type ChooseToken, chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type {
  Asset,
  ChainOperation,
  CoinApiContext,
  Page,
  PageOptions,
} from '#core/model/coin-api.ts'
import { NotThereYet, readRecords } from '#core/network/read-records.ts'
import { askNode, COMMITMENT, findTransaction } from '../node/ask-node.ts'
import { readSolanaConfig } from '../node/clusters.ts'
import {
  listTokenChanges,
  type ParsedTransaction,
  parsedTransaction,
} from '../node/parsed-transaction.ts'
import { TOKEN_2022_PROGRAM_ADDRESS } from '../node/program-ids.ts'
import { findAssociatedTokenAddress, tokenPrograms } from '../node/programs.ts'
import { listAssociatedHoldings } from './balances.ts'
import { toChainOperations } from './chain-operations.ts'

const signatureInfo = z.object({
  signature: z.string(),
  slot: z.number(),
  blockTime: z.number().nullish(),
})
type SignatureInfo = z.infer<typeof signatureInfo>

const PAGE_SIZE = 200
const SIGNATURES_AT_ONCE = 1000
const REQUESTS_AT_ONCE = 8
const HOUR = 60 * 60

/** Newest first; the cursor is the last transaction of the page before. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit = PAGE_SIZE, knownAssets = [] }: PageOptions,
): Promise<Page<ChainOperation>> {
  const list = cursor ? listSignatures : listSignatures.force
  const history = await list(context, address, minHeight, knownAssets)
  const all = history.signatures
  const start = cursor ? all.findIndex(({ signature }) => signature === cursor) + 1 : 0
  const infos = all.slice(start, start + limit)
  const read = async (info: SignatureInfo) => {
    const transaction = await readTransaction(context, info)
    if (transaction) await noteTokenAccounts(history, transaction, address)
    return transaction ? toChainOperations(transaction, address) : []
  }
  const operations = await readRecords('solana', infos, read, REQUESTS_AT_ONCE)
  const end = start + infos.length
  if (end === all.length) await addClosedAccounts(context, history, minHeight)
  const { token2022Enabled } = await readSolanaConfig(context)
  // Without the balances, their history would tell of tokens that are nowhere.
  const items = operations.filter(
    ({ asset }) => token2022Enabled || asset.type !== 'spl-token-2022',
  )
  const next = end < all.length ? infos.at(-1)?.signature : undefined
  return { items, next }
}

type History = {
  isWanted: ChooseToken
  signatures: SignatureInfo[]
  /** The accounts whose transactions are among them. */
  read: Set<string>
  /** Of the owner's tokens, but no longer on the chain: only the transactions name them. */
  closed: Set<string>
}

async function noteTokenAccounts(
  { isWanted, read, closed }: History,
  transaction: ParsedTransaction,
  owner: string,
): Promise<void> {
  for (const { account, mint, programId, ...change } of listTokenChanges(transaction)) {
    if (change.owner && change.owner !== owner) continue
    if (read.has(account) || closed.has(account)) continue
    const program = programId === TOKEN_2022_PROGRAM_ADDRESS ? 'spl-token-2022' : 'spl-token'
    const associated = await findAssociatedTokenAddress(owner, mint, program)
    if (associated === account && (await isWanted(mint))) closed.add(account)
  }
}

/** Last, so that the first page waits for none of them. */
async function addClosedAccounts(
  context: CoinApiContext,
  { signatures, read, closed }: History,
  minHeight: number,
): Promise<void> {
  const accounts = [...closed]
  const lists = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, accounts, one =>
    listSignaturesOf(context, one, minHeight),
  )
  const known = new Set(signatures.map(({ signature }) => signature))
  const news = new Map(lists.flat().map(info => [info.signature, info]))
  for (const info of news.values()) if (!known.has(info.signature)) signatures.push(info)
  for (const account of accounts) read.add(account)
  closed.clear()
}

/**
 * Who sends tokens names the account that holds them, not its owner. The list is kept for the pages
 * that follow the first one.
 */
const listSignatures = createAsyncCache(
  async (
    context: CoinApiContext,
    address: string,
    minHeight: number,
    knownAssets: Asset[],
  ): Promise<History> => {
    const isWanted = chooseTokens(context.currencyId, knownAssets)
    const addresses = await listHistoryAddresses(context, address, isWanted)
    const lists = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, addresses, one =>
      listSignaturesOf(context, one, minHeight),
    )
    const bySignature = new Map(lists.flat().map(info => [info.signature, info]))
    return {
      isWanted,
      signatures: [...bySignature.values()].sort((a, b) => b.slot - a.slot),
      read: new Set(addresses),
      closed: new Set(),
    }
  },
  ({ currencyId }, address, minHeight) => `${currencyId} ${address} ${minHeight}`,
)

/** Each account of a token has a long history of its own. */
async function listHistoryAddresses(
  context: CoinApiContext,
  address: string,
  isWanted: ChooseToken,
): Promise<string[]> {
  const holdings = await Promise.all(
    tokenPrograms.map(program => listAssociatedHoldings(context, address, program)),
  )
  const accounts = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, holdings.flat(), async one =>
    (await isWanted(one.mint)) ? [one.address] : [],
  )
  return [address, ...accounts.flat()]
}

const listSignaturesOf = (context: CoinApiContext, address: string, minHeight: number) =>
  readAllPages(async before => {
    const page = await askNode<unknown[]>(context, 'getSignaturesForAddress', address, {
      ...COMMITMENT,
      limit: SIGNATURES_AT_ONCE,
      ...(before && { before }),
    })
    const infos = await readRecords('solana', page, info => [signatureInfo.parse(info)])
    const items = infos.filter(({ slot }) => slot >= minHeight)
    const isLast = page.length < SIGNATURES_AT_ONCE || items.length < infos.length
    const next = isLast ? undefined : infos.at(-1)?.signature
    return { items, next }
  })

async function readTransaction(
  context: CoinApiContext,
  { signature, blockTime }: SignatureInfo,
): Promise<ParsedTransaction | undefined> {
  const found = await findTransaction(context, signature)
  if (found?.meta) return parsedTransaction.parse(found)
  // Some nodes forget old ones, or what they did. A young one is on its way to this node, and must not
  // be passed over.
  if ((blockTime ?? 0) > Date.now() / 1000 - HOUR) {
    throw new NotThereYet(`The node does not have ${signature} yet`)
  }
  return undefined
}
