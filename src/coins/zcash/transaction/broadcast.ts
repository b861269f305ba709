import { getExplorer } from '#coins/bitcoin/node/currency-explorer.ts'
import {
  broadcast as broadcastToExplorer,
  checkInputsUnspent,
} from '#coins/bitcoin/transaction/broadcast.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { endpointOrigin, getIndexer } from '../config.ts'
import { reserveNullifiers } from '../fees/reservations.ts'
import type { ZcashOperationExtra } from '../history/private-operations.ts'
import { askNative } from '../native/native-access.ts'

/** Payments between transparent addresses need no library. */
export const broadcast: AccountBridge['broadcast'] = async request => {
  const { account, signedOperation } = request
  const { operation, signature } = signedOperation
  const { zcashPrivate, shieldedNullifiers = [] }: ZcashOperationExtra = operation.extra
  if (!zcashPrivate) return broadcastToExplorer(request)
  const { id: currencyId } = account.currency
  if (operation.extra.inputRefs) await checkInputsUnspent(getExplorer(currencyId), operation.extra)
  const txid = await broadcastThroughIndexer(currencyId, signature)
  reserveNullifiers(account.id, txid, shieldedNullifiers)
  return patchOperationWithHash(operation, txid)
}

async function broadcastThroughIndexer(currencyId: string, hex: string): Promise<string> {
  const { grpcUrl } = getIndexer(currencyId)
  const endpoint = endpointOrigin(grpcUrl)
  const startedAt = Date.now()
  log('zcash', 'broadcasting transaction', { endpoint, sizeBytes: hex.length / 2 })
  try {
    const txid = await askNative(native => native.broadcastTransaction(grpcUrl, hex))
    log('zcash', 'broadcast succeeded', { endpoint, txid, durationMs: Date.now() - startedAt })
    return txid
  } catch (thrown) {
    const failure = toError(thrown)
    // Nodes repeat the transaction in their answer.
    const error = failure.message.replace(/[0-9a-f]{64,}/gi, '[hex redacted]')
    log('zcash', 'broadcast failed', { endpoint, durationMs: Date.now() - startedAt, error })
    throw Object.assign(failure, { endpoint })
  }
}
