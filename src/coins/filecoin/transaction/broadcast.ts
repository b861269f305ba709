import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext, NumberedPayment } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { hasFailed } from '../history/list-operations.ts'
import {
  broadcastFilecoinMessage,
  coinRecord,
  fetchFilecoinTxsPage,
  PAGE_SIZE,
} from '../node/ask-explorer.ts'
import { encodeSigned, hashSigned, toBroadcastBody } from './encode-message.ts'

export function combine(unsigned: string, [signature = '']: string[]): string {
  const bytes = hexToBytes(signature)
  if (bytes.length !== 65) throw new Error('Signature compact is null')
  return bytesToHex(encodeSigned(hexToBytes(unsigned), bytes))
}

export const broadcast = async (_context: CoinApiContext, signed: string): Promise<string> =>
  (await broadcastFilecoinMessage(toBroadcastBody(signed))).hash

const NEWEST = 100
const withHash = coinRecord.pick({ hash: true })
const outcome = coinRecord.pick({ hash: true, from: true, height: true, status: true })
type Outcome = z.infer<typeof outcome>

/**
 * Nobody can be asked for a message that waits. Until the history has it, the same bytes are sent again,
 * which makes no second payment.
 */
export async function findBroadcast(
  _context: CoinApiContext,
  signed: string,
): Promise<string | undefined> {
  const { from } = toBroadcastBody(signed).message
  const hash = hashSigned(signed)
  const newest = await fetchFilecoinTxsPage(from, { fromHeight: 0, limit: NEWEST })
  const named = await readRecords('filecoin', newest, record => [withHash.parse(record)])
  return named.some(one => one.hash === hash) ? hash : undefined
}

/** An account's messages are numbered from 0 on, without a gap: so their count tells which numbers are used. */
export async function isDisplaced(
  _context: CoinApiContext,
  address: string,
  { hash, sequence }: NumberedPayment,
): Promise<boolean> {
  const sent = await readAllPages(async (cursor = '0') => {
    const offset = Number(cursor)
    const page = await fetchFilecoinTxsPage(address, { fromHeight: 0, offset })
    const records = await readRecords('filecoin', page, record => [outcome.parse(record)])
    return {
      items: records.filter(({ from }) => from === address),
      ...(page.length === PAGE_SIZE && { next: String(offset + PAGE_SIZE) }),
    }
  })
  return countNumbers(sent) > sequence && !sent.some(one => one.hash === hash)
}

/** At least so many. Of two with one number, the blocks of one moment can hold both: then one fails. */
function countNumbers(sent: Outcome[]): number {
  const made = sent.filter(({ status }) => !hasFailed(status))
  const moments = new Set(made.map(({ height }) => height))
  const failures = sent.filter(({ height }) => !moments.has(height))
  return new Set(made.map(one => one.hash)).size + new Set(failures.map(one => one.height)).size
}
