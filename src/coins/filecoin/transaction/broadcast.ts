import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { broadcastFilecoinMessage, coinRecord, fetchFilecoinTxsPage } from '../node/ask-explorer.ts'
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
