import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { isKnownTo } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { SequenceNumberError } from '../errors.ts'
import { askNode, getLcd } from '../node/ask-node.ts'

const answer = z.object({
  tx_response: z.object({
    code: z.number().nullish(),
    codespace: z.string().nullish(),
    raw_log: z.string().nullish(),
  }),
})

const ALREADY_KNOWN = 19
const WRONG_SEQUENCE = 32

/** A refusal comes as a success with a code. */
export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  const url = serviceUrl(await getLcd(context), '/cosmos/tx/v1beta1/txs')
  const data = { tx_bytes: base64.encode(hexToBytes(signed)), mode: 'BROADCAST_MODE_SYNC' }
  const { tx_response } = answer.parse((await network({ method: 'POST', url, data })).data)
  const { code, codespace, raw_log } = tx_response
  const isKnown = codespace === 'sdk' && code === ALREADY_KNOWN
  if (!code || isKnown) return hashSigned(signed)
  const message = raw_log || `${codespace} ${code}`
  if (codespace === 'sdk' && code === WRONG_SEQUENCE) throw new SequenceNumberError(message)
  throw new Error(message)
}

export const hashSigned = (signed: string): string =>
  bytesToHex(sha256(hexToBytes(signed))).toUpperCase()

/** Only one that a block holds: what still waits is taken once more, and counts once. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const path = `/cosmos/tx/v1beta1/txs/${hash}`
  return isKnownTo(askNode(context, z.looseObject({}), path), hash)
}
