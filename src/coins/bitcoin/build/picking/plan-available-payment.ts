import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { findOnService } from '#core/network/network-errors.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import type { Explorer } from '../../node/explorer.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'
import type { PaymentRequest } from '../built-transaction.ts'
import { type PaymentPlan, planPayment } from './plan-payment.ts'
import { listSpendableUtxos } from './spendable-utxos.ts'

export type AvailablePayment = {
  /** Absent when the outputs do not cover the payment. */
  plan?: PaymentPlan
  /** The transactions that it spends from, in hexadecimal and by their id. */
  sources: Map<string, string>
  /** Outputs that cannot be spent, since the explorer lacks the transactions that devices ask for. */
  unavailable: BitcoinOutput[]
}

/**
 * Picks outputs first and then asks only for their transactions: a large account has thousands of
 * others. Where one is missing, it picks again without it.
 */
export async function planAvailablePayment(
  engine: XpubEngine,
  explorer: Pick<Explorer, 'getTxHex'>,
  request: PaymentRequest,
): Promise<AvailablePayment> {
  const unavailable: BitcoinOutput[] = []
  let utxos = listSpendableUtxos(engine, request.excludedUTXOs)
  for (;;) {
    const plan = planPayment(engine, utxos, request)
    // It cannot be made, and would ask for thousands of transactions.
    if (plan?.mostAtOnce !== undefined) return { plan, sources: new Map(), unavailable }
    const ids = new Set(plan?.unspentUtxos.map(({ hash }) => hash))
    const sources = await fetchSources([...ids], explorer)
    if (sources.size === ids.size) return { plan, sources, unavailable }
    const isMissing = ({ hash }: BitcoinOutput) => ids.has(hash) && !sources.has(hash)
    unavailable.push(...utxos.filter(isMissing))
    utxos = utxos.filter(utxo => !isMissing(utxo))
  }
}

/** Requests at the same time. */
const SIDE_BY_SIDE = 50

/** Without the transactions that the explorer does not know. */
async function fetchSources(
  ids: string[],
  explorer: Pick<Explorer, 'getTxHex'>,
): Promise<Map<string, string>> {
  const answers = await mapWithConcurrencyLimit(SIDE_BY_SIDE, ids, async id => {
    const hex = await findOnService(explorer.getTxHex(id))
    return hex === undefined ? [] : [[id, hex] as const]
  })
  return new Map(answers.flat())
}
