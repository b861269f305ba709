import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { askRosetta } from '../node/ask-node.ts'

const PAGE_SIZE = 100

/** Accounts hold tokens of others in the same form. */
export const MINA_TOKEN = 'wSHV2S4qX9jFsLjQo8r1BsMLH2ZRKsZx6EJd1sbozGPieEC4Jf'
/** What the coin was called before there were others. */
const OLDER_MINA_TOKEN = '1'

const part = z.object({
  type: z.string(),
  status: z.string().nullish(),
  account: z
    .object({
      address: z.string(),
      metadata: z.object({ token_id: z.string().nullish() }).nullish(),
    })
    .nullish(),
  amount: z.object({ value: exactNumber }).nullish(),
  metadata: z.object({ delegate_change_target: z.string().nullish() }).nullish(),
})
type Part = z.infer<typeof part>

const record = z.object({
  transaction: z.object({
    transaction_identifier: z.object({ hash: z.string() }),
    operations: z.array(part),
    metadata: z
      .object({ memo: z.string().nullish(), nonce: z.coerce.number().nullish() })
      .nullish(),
  }),
  block_identifier: z.object({ index: z.number(), hash: z.string() }),
  /** In milliseconds. */
  timestamp: z.number().nullish(),
})
export type MinaRecord = z.infer<typeof record>

export const searchAnswer = z.object({
  transactions: z.array(z.unknown()),
  next_offset: z.number().nullish(),
})

export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor = '0' }: PageOptions,
): Promise<Page<ChainOperation>> {
  const place = { address, limit: PAGE_SIZE, offset: Number(cursor) }
  const answer = await askRosetta(context, '/search/transactions', searchAnswer, place)
  const { transactions, next_offset: next } = answer
  const read = async (listed: unknown) => {
    const found = record.parse(listed)
    const time = found.timestamp ?? (await fetchBlockTime(context, found.block_identifier))
    return toChainOperations(found, address, new Date(time))
  }
  const items = await readRecords('mina', transactions, read, 8)
  const hasMore = next && next > place.offset && transactions.length > 0
  return { items, ...(hasMore && { next: String(next) }) }
}

const blockAnswer = z.object({ block: z.object({ timestamp: z.number() }) })

/** Each sync reads the whole history, and the time of a block is always the same. */
const fetchBlockTime = createAsyncCache(
  async (context: CoinApiContext, { index }: MinaRecord['block_identifier']): Promise<number> => {
    const block_identifier = { index }
    return (await askRosetta(context, '/block', blockAnswer, { block_identifier })).block.timestamp
  },
  (_context, { hash }) => hash,
  { ttl: Number.POSITIVE_INFINITY, max: Number.POSITIVE_INFINITY },
)

const feeTypes = new Set(['fee_payment', 'zkapp_fee_payer_dec'])

/** What the parts of a transaction add up to for one account; nothing when it moves only others' coins. */
export function toChainOperations(
  { transaction, block_identifier: block }: MinaRecord,
  address: string,
  date: Date,
): ChainOperation[] {
  const { operations, metadata } = transaction
  const { hash } = transaction.transaction_identifier
  const coins = operations.filter(isOfCoin)
  const fee = coins.find(({ type }) => feeTypes.has(type))
  const feesPayer = fee?.account?.address
  const moves = coins.filter(({ type }) => !feeTypes.has(type))
  const moved = sum(moves.filter(one => one.account?.address === address && !hasFailed(one)))
  const delegation = operations.find(({ type }) => type === 'delegate_change')
  const delegate = delegation?.metadata?.delegate_change_target
  const isPayer = feesPayer === address
  const accountCreationFee = -sum(coins.filter(one => isCreationFee(one) && !hasFailed(one)))
  if (moved === 0n && !isPayer) return []
  // A contract may give more than its call costs.
  const gained = moved + (isPayer ? amountOf(fee) : 0n)
  const senders = listAddresses(moves.filter(one => amountOf(one) < 0n && !isCreationFee(one)))
  const operation: ChainOperation = {
    id: hash,
    type: gained > 0n ? 'IN' : 'OUT',
    senders: senders.length > 0 || !feesPayer ? senders : [feesPayer],
    recipients: delegate ? [delegate] : listAddresses(moves.filter(one => amountOf(one) > 0n)),
    value: gained > 0n ? gained : -moved,
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: block.index, hash: block.hash, time: date },
      fees: -amountOf(fee),
      ...(feesPayer && { feesPayer }),
      date,
      failed: operations.some(hasFailed),
    },
    details: {
      ...(metadata?.memo && { memo: metadata.memo }),
      ...(accountCreationFee > 0n && { accountCreationFee: String(accountCreationFee) }),
      ...(isPayer && typeof metadata?.nonce === 'number' && { sequence: metadata.nonce }),
    },
  }
  if (delegation?.account?.address !== address) return [operation]
  return [{ ...operation, type: delegate === address ? 'UNDELEGATE' : 'DELEGATE' }]
}

const hasFailed = ({ status }: Part) => status === 'Failed'
const isCreationFee = ({ type }: Part) => type.startsWith('account_creation_fee')
const isOfCoin = ({ account }: Part) =>
  [MINA_TOKEN, OLDER_MINA_TOKEN].includes(account?.metadata?.token_id ?? MINA_TOKEN)
const amountOf = (one: Part | undefined) => one?.amount?.value ?? 0n
const sum = (parts: Part[]) => parts.reduce((total, one) => total + amountOf(one), 0n)
const listAddresses = (parts: Part[]) => [
  ...new Set(parts.flatMap(({ account }) => account?.address ?? [])),
]
