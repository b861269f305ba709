import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { casperAccountHash } from '../address.ts'
import { readCasperInfra } from '../config.ts'

const PAGE_SIZE = 250

/** Contracts give these names to values of any kind. */
const argument = z
  .object({ parsed: z.unknown().optional(), cl_type: z.unknown().optional() })
  .nullish()

const deploy = z.object({
  deploy_hash: z.string(),
  block_hash: z.string(),
  block_height: z.number(),
  timestamp: z.string().pipe(z.coerce.date()),
  caller_public_key: z.string().nullish(),
  /** Of the caller's key. */
  caller_hash: z.string().nullish(),
  cost: exactNumber,
  /** The part of it that the caller got back. */
  refund_amount: exactNumber.nullish(),
  error_message: z.string().nullish(),
  args: z.object({ amount: argument, target: argument, id: argument }).nullish(),
})
export type CasperDeploy = z.infer<typeof deploy>

/** The indexer also lists what waits for a block, and what none has taken in time. */
const unsettled = z.object({ block_hash: z.literal('').nullish() })

const answer = z.object({ data: z.array(z.unknown()), page_count: z.number() })

/** Newest first. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor = '1' }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { API_CASPER_INDEXER: indexer } = await readCasperInfra(context)
  const path = `/accounts/${address}/talisokova-deploys?page=${cursor}&page_size=${PAGE_SIZE}`
  // A transfer's id may have more digits than a number keeps.
  const { data } = await network({ url: serviceUrl(indexer, path), exactNumbers: true })
  const { data: deploys, page_count } = answer.parse(data)
  const settled = await readRecords('casper', deploys, record =>
    unsettled.safeParse(record).success ? [] : [deploy.parse(record)],
  )
  const wanted = settled.filter(({ block_height }) => block_height >= minHeight)
  const hasMore =
    Number(cursor) < page_count && deploys.length > 0 && wanted.length === settled.length
  return {
    items: await readRecords('casper', wanted, one => toChainOperations(one, address)),
    ...(hasMore && { next: String(Number(cursor) + 1) }),
  }
}

/** Some records name a key, and some its hash. */
function isSameAccount(one: string, address: string): boolean {
  if (one.toLowerCase() === address.toLowerCase()) return true
  return one.replace(/^account-hash-/, '') === casperAccountHash(address)
}

export function toChainOperations(record: CasperDeploy, address: string): ChainOperation[] {
  const { deploy_hash: hash, caller_public_key, caller_hash, timestamp: date, cost, args } = record
  const caller = caller_public_key ?? caller_hash
  if (!caller) throw new Error(`Nobody is named as the sender of ${hash}`)
  const isOwn = isSameAccount(caller, address)
  // The user knows the account by its address only.
  const sender = isOwn ? address : caller
  const { amount, target, id } = args ?? {}
  const sum = String(amount?.parsed)
  // Tokens are counted in another type.
  const isInCoins = (amount?.cl_type ?? 'U512') === 'U512'
  const isTransfer = isInCoins && /^\d+$/.test(sum) && typeof target?.parsed === 'string'
  const operation = {
    senders: [sender],
    recipients: isTransfer ? [String(target.parsed)] : [],
    value: isTransfer ? BigInt(sum) : 0n,
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: record.block_height, hash: record.block_hash, time: date },
      fees: cost - (record.refund_amount ?? 0n),
      feesPayer: sender,
      date,
      failed: !!record.error_message,
    },
    ...(/^\d+$/.test(String(id?.parsed)) && { details: { memo: String(id?.parsed) } }),
  }
  // All else that the account has called costs it the fee.
  if (!isTransfer) return isOwn ? [{ ...operation, id: `${hash}-FEES`, type: 'FEES' }] : []
  const isReceived = isSameAccount(String(target.parsed), address)
  return [
    ...(isOwn ? [{ ...operation, id: `${hash}-OUT`, type: 'OUT' }] : []),
    ...(isReceived ? [{ ...operation, id: `${hash}-IN`, type: 'IN', recipients: [address] }] : []),
  ]
}
