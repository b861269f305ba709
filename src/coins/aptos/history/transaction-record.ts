import { z } from 'zod'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isSameAddress, normalizeAptosAddress } from '../address.ts'

const text = z.string().nullish()
/** Contracts write what they like. */
const fields = z.record(z.string(), z.unknown()).catch({})

const call = z.object({ function: text, arguments: z.array(z.unknown()).nullish() })
type Call = z.infer<typeof call>
const payload = call.extend({
  type: z.string(),
  multisig_address: text,
  transaction_payload: call.nullish(),
})
type Payload = z.infer<typeof payload>

const event = z.object({
  type: z.string(),
  guid: z.object({ account_address: z.string(), creation_number: z.string() }),
  data: fields,
})
export type ChainEvent = z.infer<typeof event>

/** A resource as the transaction left it, or something else that has no type. */
const change = z.object({
  address: text,
  data: z.object({ type: text, data: fields }).nullish(),
})

/** As nodes give it, together with its block. */
export const transactionRecord = z.object({
  hash: z.string(),
  version: z.string(),
  /** Microseconds. */
  timestamp: exactNumber,
  sequence_number: z.string(),
  gas_used: exactNumber,
  gas_unit_price: exactNumber,
  success: z.boolean(),
  sender: z.string(),
  payload,
  signature: z.object({ type: z.string(), fee_payer_address: text }).nullish(),
  events: z.array(event),
  changes: z.array(change),
  block: z.object({ block_height: exactNumber, block_hash: z.string() }),
})
export type TransactionRecord = z.infer<typeof transactionRecord>

export function feePayerOf({ signature, sender }: TransactionRecord): string {
  const isPaidByAnother = signature?.type === 'fee_payer_signature'
  return (isPaidByAnother && signature.fee_payer_address) || sender
}

/** An account that several people own stands in the payload. */
export function effectiveSenderOf({ payload, sender }: TransactionRecord): string {
  return isMultisigPayload(payload) ? payload.multisig_address : sender
}

const isMultisigPayload = (payload: Payload): payload is Payload & { multisig_address: string } =>
  payload.type === 'multisig_payload' && !!payload.multisig_address

/** Nothing for a script. */
function entryFunctionOf(payload: Payload): Call | undefined {
  const call = isMultisigPayload(payload) ? payload.transaction_payload : payload
  return call ?? undefined
}

const transfers = new Set([
  '0x1::aptos_account::transfer',
  '0x1::aptos_account::transfer_coins',
  '0x1::coin::transfer',
])
const batches = new Set([
  '0x1::aptos_account::batch_transfer',
  '0x1::aptos_account::batch_transfer_coins',
])

/** Whom the transaction was for: people, a pool, or the module that it called. */
export function listRecipients(record: TransactionRecord, address: string): string[] {
  const { function: name, arguments: given } = entryFunctionOf(record.payload) ?? {}
  if (!name) return []
  const [first, second] = given ?? []
  const [module = ''] = name.split('::')
  if (transfers.has(name) || name.startsWith('0x1::delegation_pool::')) return list(first)
  if (name === '0x1::primary_fungible_store::transfer') return list(second)
  if (!batches.has(name)) return [module]
  if (isSameAddress(effectiveSenderOf(record), address)) return []
  return (Array.isArray(first) ? first : [])
    .filter(one => isSameAddress(one, address))
    .flatMap(list)
}

const list = (argument: unknown): string[] =>
  typeof argument === 'string' ? [normalizeAptosAddress(argument)] : []
