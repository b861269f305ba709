import type {
  ZcashDetailsRequest,
  ZcashTransactionDetails,
} from '#bridge-scripts/zcash-messages.ts'
import type { ExplorerTransaction } from '#coins/bitcoin/node/explorer-protocol.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { findIndexer } from '../config.ts'
import { askNative } from '../native/native-access.ts'

type DetailsQuestion = ZcashDetailsRequest['transactions'][number]

/** By transaction and account. What is in a block never changes. */
const known = new Map<string, ZcashTransactionDetails>()

const keyOf = (txid: string, accountKey: string) => `${txid} ${accountKey}`

/**
 * An explorer only sees the transparent side: what went to private addresses looks like a fee. The
 * library knows more, where there is one; without it the account stays as the explorer shows it.
 */
export async function loadTransactionDetails(
  transactions: ExplorerTransaction[],
  currencyId: string,
  accountKey: string,
): Promise<void> {
  const endpoint = findIndexer(currencyId)
  const candidates = transactions.flatMap(transaction =>
    known.has(keyOf(transaction.id, accountKey)) ? [] : (toQuestion(transaction) ?? []),
  )
  if (!endpoint || candidates.length === 0) return
  try {
    const request = { ...endpoint, transactions: candidates }
    const found = await askNative(native => native.transactionDetails(request))
    for (const details of found) known.set(keyOf(details.txid, accountKey), details)
    logCorrections(transactions, found)
  } catch (error) {
    log('zcash', `no details of ${candidates.length} transactions: ${toError(error).message}`)
  }
}

function logCorrections(seen: ExplorerTransaction[], found: ZcashTransactionDetails[]): void {
  const fees = new Map(seen.map(({ id, fees }) => [id, Number(fees ?? 0)]))
  const correctedFees = found.filter(({ txid, fee }) => Number(fee) !== fees.get(txid)).length
  const withShieldedPayees = found.filter(({ payees }) => payees.length > 0).length
  if (correctedFees + withShieldedPayees === 0) return
  const counts = { correctedFees, withShieldedPayees, of: seen.length }
  log('zcash', 'corrected what the explorer cannot see', counts)
}

/** Only what is in a block, and spends outputs that have a name. */
function toQuestion({ id, block, inputs }: ExplorerTransaction): DetailsQuestion | undefined {
  if (!block || !inputs.every(({ output_hash }) => output_hash)) return undefined
  const sources = inputs.map(({ output_hash, output_index: index, value }) => ({
    txid: output_hash,
    index,
    value: Number(value ?? 0),
  }))
  return { txid: id, blockHeight: block.height, sources }
}

export function findTransactionDetails(
  txid: string,
  accountKey: string,
): ZcashTransactionDetails | undefined {
  return known.get(keyOf(txid, accountKey))
}
