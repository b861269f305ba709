import { sha512 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { askNode } from '../node/ask-node.ts'

type SubmitAnswer = {
  engine_result: string
  engine_result_message: string
  applied?: boolean
  queued?: boolean
  /** The node will try again by itself. */
  kept?: boolean
  tx_json: { hash: string }
}

/** Gives the transaction's hash. Only a validated ledger tells how it ended. */
export async function submitSignedTransaction(
  context: CoinApiContext,
  signed: string,
): Promise<string> {
  const answer = await askNode<SubmitAnswer>(context, 'submit', { tx_blob: signed }).catch(explain)
  const { engine_result, engine_result_message, tx_json } = answer
  if (!mayStillHappen(answer)) {
    const Known = knownRefusals[engine_result] ?? Error
    throw new Known(engine_result_message)
  }
  if (engine_result !== 'tesSUCCESS') {
    const result = `${engine_result}: ${engine_result_message}`
    context.logger('xrp', `transaction ${tx_json.hash} submitted with preliminary result ${result}`)
  }
  return tx_json.hash
}

/** Public nodes hand the transaction on, and may run out of time: without a verdict it may be made. */
function explain(error: Error): never {
  const { error: code } = (error.cause ?? {}) as { error?: string }
  throw code && code !== 'invalidTransaction' ? new NetworkDown(error.message) : error
}

/** Those that the user can mend. */
const knownRefusals: Record<string, typeof TransactionExpired> = {
  tefMAX_LEDGER: TransactionExpired,
  tefPAST_SEQ: UsedNonceError,
}

/** Called a failure, it would be sent anew, and both might be paid. */
function mayStillHappen({ engine_result, applied, queued, kept }: SubmitAnswer): boolean {
  if (applied || queued || engine_result === 'tefALREADY') return true
  // Nodes also keep what can never succeed, which has "tef" or "tem" as its result.
  return !!kept && /^te[lr]/.test(engine_result)
}

/** The ledger takes the first half of the digest. */
export function hashSignedTransaction(signed: string): string {
  const digest = sha512(concatBytes(utf8ToBytes('TXN\0'), hexToBytes(signed)))
  return bytesToHex(digest.slice(0, 32)).toUpperCase()
}
