import { isSameAddress, normalizeAptosAddress } from '../address.ts'
import type { NodeBlock } from '../node/ask-node.ts'

type Call = { function?: string; arguments?: unknown[] }
type Payload = Call & {
  type: string
  multisig_address?: string
  transaction_payload?: Call | null
}
export type ChainEvent = {
  type: string
  guid: { account_address: string; creation_number: string }
  data: Record<string, unknown>
}
/** A resource as the transaction left it. */
export type ChainChange = {
  type: string
  address?: string
  data?: { type: string; data: Record<string, unknown> }
}

/** As nodes give it, together with its block. */
export type TransactionRecord = {
  type: string
  hash: string
  version: string
  /** Microseconds. */
  timestamp: string
  sequence_number: string
  gas_used: string
  gas_unit_price: string
  success: boolean
  sender: string
  payload: Payload
  signature?: { type: string; fee_payer_address?: string }
  events: ChainEvent[]
  changes: ChainChange[]
  block: NodeBlock
}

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
  return call?.function ? call : undefined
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
  const { function: name, arguments: given = [] } = entryFunctionOf(record.payload) ?? {}
  if (!name) return []
  const [first, second] = given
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
