import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { getExplorer } from '#coins/bitcoin/node/currency-explorer.ts'
import {
  checkInputsUnspent,
  explainLate,
  sending as transparent,
} from '#coins/bitcoin/transaction/broadcast.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Operation } from '#core/model/operation.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import type { ZcashAccount } from '../account.ts'
import { endpointOrigin, getIndexer } from '../config.ts'
import { reserveNullifiers } from '../fees/reservations.ts'
import type { ZcashOperationExtra } from '../history/private-operations.ts'
import { askNative } from '../native/native-access.ts'
import { listOutputs } from '../private-info.ts'

type Sending = typeof transparent

/** Payments between transparent addresses need no library. */
export const sending: Sending = {
  async broadcast(request) {
    const { account, signedOperation } = request
    const { operation, signature } = signedOperation
    if (!isPrivate(operation)) return transparent.broadcast(request)
    const { shieldedNullifiers = [] }: ZcashOperationExtra = operation.extra
    const { id: currencyId } = account.currency
    const explorer = getExplorer(currencyId)
    if (operation.extra.inputRefs) await checkInputsUnspent(explorer, operation.extra)
    const sent = broadcastThroughIndexer(currencyId, signature)
    const txid = await sent.catch(explainLate(explorer, operation))
    reserveNullifiers(account.id, txid, shieldedNullifiers)
    return patchOperationWithHash(operation, txid)
  },

  /** Only the network names transactions with shielded parts: until then, they have one of ours. */
  async nameSent(request) {
    const { operation, signature } = request.signedOperation
    if (!isPrivate(operation)) return transparent.nameSent(request)
    return patchOperationWithHash(operation, bytesToHex(sha256(hexToBytes(signature))))
  },

  /** Nobody can be asked for a private payment: what the account has read of the chain tells. */
  async findSent(request) {
    const { operation } = request.signedOperation
    if (!isPrivate(operation)) return transparent.findSent(request)
    const found = findInHistory(request.account, operation)
    return found && patchOperationWithHash(operation, found.hash)
  },

  hasTrace: async (account, operation) =>
    !isPrivate(operation) && transparent.hasTrace(account, operation),

  async getLatestBlockTime(account: ZcashAccount) {
    const { syncState, lastSyncTimestamp } = account.privateInfo ?? {}
    const latest = await transparent.getLatestBlockTime(account)
    if (!account.pendingOperations.some(isPrivate)) return latest
    return syncState === 'complete' ? Math.min(latest, lastSyncTimestamp ?? 0) : 0
  },
}

const isPrivate = ({ extra }: Operation): boolean => !!(extra as ZcashOperationExtra).zcashPrivate

/** By the coins that it spends; or the first that left the private balance since, once its notes are spent. */
function findInHistory(account: ZcashAccount, payment: Operation): Operation | undefined {
  const { inputs = [], shieldedNullifiers = [] } = payment.extra
  if (inputs.length > 0) {
    return account.operations.find(({ extra }) =>
      extra.inputs?.some((input: string) => inputs.includes(input)),
    )
  }
  const outputs = (account.privateInfo?.transactions ?? []).flatMap(listOutputs)
  const isSpent = outputs.some(
    ({ nullifier, isSpent }) => isSpent && shieldedNullifiers.includes(nullifier),
  )
  if (!isSpent) return undefined
  // Newest first: later payments spend what came back of this one.
  return account.operations.findLast(
    one => isPrivate(one) && one.date > payment.date && !one.type.endsWith('IN'),
  )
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
    const isSilent = withoutAnswer.test(failure.message)
    const told = isSilent ? new NetworkDown(failure.message, {}, { cause: failure }) : failure
    throw Object.assign(told, { endpoint })
  }
}

/** So gRPC and the library's own process fail. The node may have the payment by then. */
const withoutAnswer = /transport error|unavailable|deadline|process (ended|was stopped)/i
