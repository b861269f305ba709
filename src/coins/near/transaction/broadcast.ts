import { base64 } from '@scure/base'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, NumberedPayment } from '#core/model/coin-api.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { keyOfImplicitAccount } from '../address.ts'
import { callNode, getNearAccessKey, getReason, unlessMissing } from '../node/ask-node.ts'
import { describeSigned } from './encode-transaction.ts'

export const hashSigned = (signed: string): string => describeSigned(base64.decode(signed)).hash

export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    await callNode(context, 'send_tx', { signed_tx_base64: signed, wait_until: 'INCLUDED' })
  } catch (error) {
    throw explainRefusal(error)
  }
  return hashSigned(signed)
}

/** Those that the user can mend. */
const knownRefusals: Partial<Record<string, typeof UsedNonceError>> = {
  InvalidNonce: UsedNonceError,
  Expired: TransactionExpired,
}

function explainRefusal(error: unknown): unknown {
  const reason = getReason(error)
  // It has the transaction, which no block held in time.
  if (reason === 'TIMEOUT_ERROR') return new NetworkDown('The node saw no block with it in time')
  if (reason === 'INTERNAL_ERROR') return new NetworkDown('The node has failed')
  if (reason !== 'INVALID_TRANSACTION') return error
  // The innermost name of the details says most: { TxExecutionError: { InvalidTxError: "Expired" } }.
  const details = JSON.stringify((error as { data?: unknown }).data ?? reason)
  const [, name = reason] = /"InvalidTxError":\{?"(\w+)"/.exec(details) ?? []
  const Known = knownRefusals[name] ?? Error
  return new Known(`The network refuses it: ${details}`)
}

export async function findBroadcast(
  context: CoinApiContext,
  signed: string,
): Promise<string | undefined> {
  const { hash, signerId } = describeSigned(base64.decode(signed))
  return (await isKnown(context, hash, signerId)) ? hash : undefined
}

/** Nodes find a transaction only with its sender. */
async function isKnown(context: CoinApiContext, hash: string, sender: string): Promise<boolean> {
  const question = { tx_hash: hash, sender_account_id: sender, wait_until: 'NONE' }
  return !!(await unlessMissing(callNode(context, 'tx', question), 'UNKNOWN_TRANSACTION'))
}

/** The numbers of a key only grow. */
export async function isDisplaced(
  context: CoinApiContext,
  address: string,
  { hash, sequence }: NumberedPayment,
): Promise<boolean> {
  // In this order: a block may take the transaction between the two questions.
  const { nonce } = await getNearAccessKey(context, address, keyOfImplicitAccount(address))
  return nonce >= sequence && !(await isKnown(context, hash, address))
}
