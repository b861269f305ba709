import { hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { isPublicKey, isSameAccount } from '../address.ts'
import { decodeCborScalar } from '../cbor.ts'
import { readConfig } from '../config.ts'
import { askProxy } from '../node/proxy.ts'

const text = z.string().nullish()
const id = z.union([z.number(), z.string()])

const proxyTransaction = z.object({
  id,
  blockHash: z.string(),
  blockHeight: z.number(),
  /** In seconds since 1970, with a fraction. */
  blockTime: z.number(),
  /** Missing for what the chain does by itself, such as paying rewards. */
  transactionHash: text,
  /** "self", "account", "reward" or "none". */
  origin: z.object({ type: z.string(), address: text }),
  /** What the account has gained or lost in all. */
  total: exactNumber,
  /** The fee, for what the account has sent. */
  cost: exactNumber.nullish(),
  details: z.object({
    /** "success" or "reject". */
    outcome: text,
    transferSource: text,
    transferDestination: text,
    memo: text,
    rawRejectReason: z
      .object({ tag: text, contents: z.unknown().optional() })
      .nullish()
      .catch(null),
    /** Of a token, in its smallest unit. */
    tokenId: text,
    tokenAmount: z.object({ value: exactNumber }).nullish(),
  }),
})
export type ProxyTransaction = z.infer<typeof proxyTransaction>

const page = z.object({ transactions: z.array(z.unknown()), count: z.number() })
const numbered = z.object({ id })

const LONGEST_PAGE = 1000

/** Newest first. */
export async function listOperations(
  { currencyId }: CoinApiContext,
  address: string,
  { cursor, minHeight, limit = LONGEST_PAGE }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (isPublicKey(address)) return { items: [] }
  const size = Math.min(limit, LONGEST_PAGE)
  const answer = await askProxy(currencyId, `/v3/accTransactions/${address}`, {
    order: 'd',
    limit: size,
    includeRawRejectReason: '',
    ...(minHeight > 0 && { blockHeightFrom: minHeight }),
    ...(cursor && { from: cursor }),
  })
  const { transactions, count } = page.parse(answer)
  const last = transactions.flatMap(record => numbered.safeParse(record).data?.id ?? []).at(-1)
  const { enableTokens } = readConfig(currencyId)
  return {
    items: await readRecords('concordium', transactions, record =>
      toChainOperations(proxyTransaction.parse(record), address, enableTokens),
    ),
    ...(last !== undefined && count >= size && { next: String(last) }),
  }
}

export function toChainOperations(
  record: ProxyTransaction,
  address: string,
  withTokens = false,
): ChainOperation[] {
  const { id, blockHash, blockHeight, blockTime, transactionHash, origin, total, details } = record
  const { transferSource, transferDestination, outcome } = details
  const date = new Date(blockTime * 1000)
  const isSender = origin.type === 'self'
  // More may come back than the fee: then the account has only gained.
  const paid = total < 0n ? -total : 0n
  const cost = (isSender && record.cost) || 0n
  const fees = cost < paid ? cost : paid
  const common = {
    id: String(id),
    senders: [transferSource ?? origin.address ?? address],
    recipients: transferDestination ? [transferDestination] : isSender ? [] : [address],
    tx: {
      hash: transactionHash ?? blockHash,
      block: { height: blockHeight, hash: blockHash, time: date },
      fees,
      date,
      failed: outcome === 'reject',
    },
    details: { ...readMemo(details.memo), ...readRejection(details) },
  }
  const token = withTokens ? toTokenOperation(common, details, address) : undefined
  // What others do may name the account and leave its coins alone, such as the opening of the account.
  const isCoinMoved = total !== 0n || (isSender && !details.tokenId)
  const coins: ChainOperation = {
    ...common,
    asset: { type: 'native' },
    ...(total > 0n
      ? { type: origin.type === 'reward' ? 'REWARD' : 'IN', value: total }
      : { type: 'OUT', value: paid - fees }),
  }
  return [...(isCoinMoved ? [coins] : []), ...(token ? [token] : [])]
}

function toTokenOperation(
  common: Omit<ChainOperation, 'type' | 'value' | 'asset'>,
  { tokenId, tokenAmount, transferSource }: ProxyTransaction['details'],
  address: string,
): ChainOperation | undefined {
  if (!tokenId || !tokenAmount) return undefined
  return {
    ...common,
    type: isSameAccount(transferSource ?? '', address) ? 'OUT' : 'IN',
    value: tokenAmount.value,
    asset: { type: 'plt', assetReference: tokenId },
  }
}

/** Other wallets may write what is no text. */
function readMemo(memo: string | null | undefined): { memo?: string } {
  if (!memo) return {}
  try {
    return { memo: decodeCborScalar(hexToBytes(memo)) }
  } catch {
    return { memo }
  }
}

const tokenRejections: Partial<Record<string, string>> = {
  addressNotFound: 'recipientNotFound',
  tokenBalanceInsufficient: 'insufficientBalance',
}

/** Why a token's module has refused. */
function readRejection({ rawRejectReason }: ProxyTransaction['details']): {
  pltRejectCode?: string
} {
  const { tag, contents } = rawRejectReason ?? {}
  if (tag === 'NonExistentTokenId') return { pltRejectCode: 'nonExistentToken' }
  if (tag !== 'TokenUpdateTransactionFailed') return {}
  const { type = '' } = (contents ?? {}) as { type?: string }
  return { pltRejectCode: tokenRejections[type] ?? 'rejected' }
}
