import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { casperAccountHash } from '../address.ts'
import { readCasperInfra } from '../config.ts'

const PAGE_SIZE = 250

/** Contracts give these names to values of any kind. */
const argument = z.object({ parsed: z.unknown() }).nullish()

const deploy = z.object({
  deploy_hash: z.string(),
  block_hash: z.string(),
  block_height: z.number(),
  timestamp: z.coerce.date(),
  caller_public_key: z.string(),
  cost: z.coerce.bigint(),
  error_message: z.string().nullish(),
  args: z.object({ amount: argument, target: argument, id: argument }).nullish(),
})
export type CasperDeploy = z.infer<typeof deploy>

/** The indexer also lists what waits for a block, and what none has taken in time. */
const unsettled = z.object({ block_hash: z.literal('').nullish() }).transform(() => undefined)

const answer = z.object({ data: z.array(unsettled.or(deploy)), page_count: z.number() })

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
  const settled = deploys.filter(one => one !== undefined)
  const wanted = settled.filter(({ block_height }) => block_height >= minHeight)
  const hasMore =
    Number(cursor) < page_count && deploys.length > 0 && wanted.length === settled.length
  return {
    items: wanted.flatMap(one => toChainOperations(one, address)),
    ...(hasMore && { next: String(Number(cursor) + 1) }),
  }
}

/** Some records name a key, and some its hash. */
function isSameAccount(one: string, address: string): boolean {
  if (one.toLowerCase() === address.toLowerCase()) return true
  return one.replace(/^account-hash-/, '') === casperAccountHash(address)
}

export function toChainOperations(record: CasperDeploy, address: string): ChainOperation[] {
  const { deploy_hash: hash, caller_public_key: sender, timestamp: date, cost, args } = record
  const { amount, target, id } = args ?? {}
  const sum = String(amount?.parsed)
  const isTransfer = /^\d+$/.test(sum) && typeof target?.parsed === 'string'
  const isOwn = isSameAccount(sender, address)
  const operation = {
    senders: [sender],
    recipients: isTransfer ? [String(target.parsed)] : [],
    value: isTransfer ? BigInt(sum) : 0n,
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: record.block_height, hash: record.block_hash, time: date },
      fees: cost,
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
    // The user knows the account by its address only.
    ...(isReceived ? [{ ...operation, id: `${hash}-IN`, type: 'IN', recipients: [address] }] : []),
  ]
}
