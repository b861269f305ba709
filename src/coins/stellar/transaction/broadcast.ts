import { hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { findOnService, isHttpError } from '#core/network/network-errors.ts'
import { StellarBroadcastFailedError } from '../errors.ts'
import { askHorizon, submitToHorizon } from '../node/ask-horizon.ts'
import { decodeResult } from './decode-result.ts'
import { encodeEnvelope, hashEnvelope } from './encode-transaction.ts'

/** Puts the device's signature behind what it signed. Both are in base64, the key in hexadecimal. */
export function combine(
  payload: string,
  signatures: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  if (!pubkey) throw new Error('Missing pubkey')
  const signature = takeOnlySignature('Stellar', signatures)
  const envelope = encodeEnvelope(
    base64.decode(payload),
    base64.decode(signature),
    hexToBytes(pubkey),
  )
  return base64.encode(envelope)
}

export const hashSigned = (envelope: string): string => hashEnvelope(base64.decode(envelope))

/** Status 504 means that the ledger may still take it: that is no refusal, and goes through. */
export async function broadcast(context: CoinApiContext, envelope: string): Promise<string> {
  try {
    return (await submitToHorizon(context, envelope)).hash
  } catch (error) {
    throw isHttpError(error) && error.status === 400 ? explain(error.body, error) : error
  }
}

/** Horizon also lists what a ledger has charged for and not done: that may be paid anew. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  type Answer = { successful: boolean }
  const found = await findOnService(askHorizon<Answer>(context, `/transactions/${hash}`))
  return found?.successful ?? false
}

type Problem = {
  title?: string
  detail?: string
  extras?: {
    result_codes?: { transaction?: string; operations?: string[] }
    result_xdr?: string
    envelope_xdr?: string
    /** Of what Horizon itself could not read. */
    reason?: string
    invalid_field?: string
  }
}

/** It stands beside all refusals, and tells nothing. */
const GENERAL_DETAIL = /^The transaction failed when submitted/

function explain(problem: unknown, cause: Error): Error {
  const { title, detail = '', extras = {} } = (problem ?? {}) as Problem
  const { result_codes, result_xdr = '', envelope_xdr = '', reason, invalid_field } = extras
  const { transaction = '', operations = [] } = result_codes ?? {}
  if (transaction === 'tx_too_late') return new TransactionExpired(undefined, {}, { cause })
  if (transaction === 'tx_bad_seq') return new UsedNonceError(undefined, {}, { cause })
  const failed = operations.find(code => code !== 'op_success')
  const summary =
    reasons[failed ?? ''] ??
    reasons[transaction] ??
    ((!GENERAL_DETAIL.test(detail) && detail.trim()) ||
      (reason && `${reason.trim()}${invalid_field ? ` (field: ${invalid_field})` : ''}`) ||
      title ||
      cause.message)
  const decodedResultXdr = decodeResult(result_xdr)
  const fields = {
    documentationSummary: summary,
    horizonTransactionCode: transaction,
    horizonOperationCodes: operations,
    ...('resultSwitch' in decodedResultXdr && {
      resultXdrSwitchName: decodedResultXdr.resultSwitch,
      feeChargedStroops: decodedResultXdr.feeChargedStroops,
    }),
    decodedResultXdr,
    envelopeXdr: envelope_xdr,
  }
  return new StellarBroadcastFailedError(summary, fields, { cause })
}

/** In the ledger's terms. */
const reasons: Record<string, string> = {
  op_underfunded: 'The account does not have enough',
  op_low_reserve: 'Too little is left for the reserve of an account',
  op_no_destination: 'The recipient has no account',
  op_no_trust: 'The recipient does not accept this asset',
  op_not_authorized: 'The issuer does not allow the recipient to hold this asset',
  op_src_no_trust: 'The account does not hold this asset',
  op_src_not_authorized: 'The issuer does not allow the account to send this asset',
  op_line_full: 'The recipient cannot take so much of this asset',
  op_already_exists: 'The recipient has opened an account in the meantime',
  op_no_issuer: 'Nobody has issued this asset',
  tx_insufficient_balance: 'The fee would leave less than the reserve',
  tx_insufficient_fee: 'The fee is too low for the present demand',
  tx_bad_auth: 'The signatures do not suffice',
  tx_no_source_account: 'The account does not exist',
}
