import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import type { DeviceInput } from '../device-transaction.ts'
import { fetchTransaction, type IndexedDetails } from '../node/indexer.ts'
import { getTransactionId } from './transaction-id.ts'

const REQUESTS_AT_ONCE = 8
const keyOf = ({ prevTxId, outpointIndex }: DeviceInput) => `${prevTxId}:${outpointIndex}`

/** What the device has signed since the start. Syncs write it into the accounts. */
const signed = new Map<string, Pick<DeviceInput, 'address' | 'value'>>()
/** What transactions proved of their outputs, also when the indexer no longer tells. */
const proven = new Map<string, number[]>()

/** By coin, the amounts under which the device has signed coins that nothing proves. */
export type SignedAmounts = Record<string, number>

/**
 * The device believes what an input holds, and takes the rest as the fee. The transaction that made
 * the coin proves its amount: the coin names it by its hash. A signature under a wrong amount is
 * worth nothing by itself, but two payments with one wrong amount each can be put together. So a coin
 * that cannot be proven is never signed under two amounts.
 */
export async function checkAmounts(
  inputs: DeviceInput[],
  signedBefore: SignedAmounts = {},
): Promise<void> {
  const ids = [...new Set(inputs.map(({ prevTxId }) => prevTxId))]
  const outputs = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, ids, readProvenAmounts)
  for (const [index, id] of ids.entries()) if (outputs[index]) proven.set(id, outputs[index])
  for (const input of inputs) {
    const amounts = proven.get(input.prevTxId)
    const key = keyOf(input)
    const known = amounts
      ? (amounts[input.outpointIndex] ?? 0)
      : (signed.get(key)?.value ?? signedBefore[key] ?? input.value)
    if (known !== input.value) throw new UntrueChainData()
  }
}

/** Once the device has signed. */
export function rememberSignedAmounts(inputs: DeviceInput[]): void {
  for (const input of inputs) {
    const { address, value, prevTxId } = input
    if (!proven.has(prevTxId)) signed.set(keyOf(input), { address, value })
  }
}

export const listSignedAmounts = (addresses: ReadonlySet<string>): SignedAmounts =>
  Object.fromEntries(
    [...signed].flatMap(([key, { address, value }]) =>
      addresses.has(address) ? [[key, value]] : [],
    ),
  )

/** Nothing for a transaction of which the indexer does not tell enough: its coins stay usable. */
async function readProvenAmounts(id: string): Promise<number[] | undefined> {
  try {
    const transaction = await fetchTransaction(id)
    const { outputs } = transaction
    if (!outputs || getTransactionId(toSubmissionForm(transaction)) !== id) return undefined
    return outputs.map(({ amount }) => amount)
  } catch {
    return undefined
  }
}

/** Indexers leave out what nearly all transactions have in common. */
const toSubmissionForm = (details: IndexedDetails): Parameters<typeof getTransactionId>[0] => ({
  transaction: {
    version: 0,
    inputs: (details.inputs ?? []).map(input => ({
      previousOutpoint: {
        transactionId: input.previous_outpoint_hash,
        index: Number(input.previous_outpoint_index),
      },
      sequence: 0,
    })),
    outputs: (details.outputs ?? []).map(({ amount, script_public_key }) => ({
      amount,
      scriptPublicKey: { version: 0, scriptPublicKey: script_public_key },
    })),
    lockTime: 0,
    subnetworkId: details.subnetwork_id,
    payload: details.payload ?? '',
  },
})
