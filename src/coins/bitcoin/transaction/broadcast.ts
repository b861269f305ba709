import { bytesToHex } from '@noble/hashes/utils.js'
import { explainLateRefusal } from '#core/bridge-builders/late-refusal.ts'
import { InvalidTransactionError } from '#core/errors/coin-errors.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { hashTransaction } from '../bytes/serialize-transaction.ts'
import { splitTransaction } from '../bytes/split-transaction.ts'
import { bitcoinCurrencySettings } from '../currency-settings.ts'
import { COINS_SPENT } from '../errors.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { Explorer } from '../node/explorer.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'

type Sending = Required<
  Pick<FamilyBridge, 'broadcast' | 'nameSent' | 'findSent' | 'hasTrace' | 'getLatestBlockTime'>
>

/** The part of the bridge that comes after the signature. */
export const sending: Sending = {
  async broadcast({ account, signedOperation: { operation, signature } }) {
    const explorer = getExplorer(account.currency.id)
    await checkInputsUnspent(explorer, operation.extra)
    const sent = explorer.broadcastTx(signature).catch(explainLate(explorer, operation))
    return patchOperationWithHash(operation, await sent)
  },

  async nameSent({ account, signedOperation: { operation, signature } }) {
    const { id: currencyId } = account.currency
    const { hasExtraData } = bitcoinCurrencySettings(currencyId)
    const hash = hashTransaction(splitTransaction(signature, true, hasExtraData, [currencyId]))
    return patchOperationWithHash(operation, bytesToHex(hash.reverse()))
  },

  async findSent(request) {
    const named = await sending.nameSent(request)
    const explorer = getExplorer(request.account.currency.id)
    return (await findOnService(explorer.fetchUtxoTx(named.hash))) && named
  },

  async hasTrace({ currency }, { hash, extra }) {
    const explorer = getExplorer(currency.id)
    const isKnown = !!(await findOnService(explorer.fetchUtxoTx(hash)))
    return isKnown || (await findInputProblem(explorer, extra)) === COINS_SPENT
  },

  getLatestBlockTime: async ({ currency }) =>
    Date.parse((await getExplorer(currency.id).getLatestBlock()).time),
}

/** Some chains of the family let payments expire. */
export const explainLate = (explorer: Explorer, operation: Operation) =>
  explainLateRefusal(operation, {
    getHeight: async () => (await explorer.getLatestBlock()).height,
  })

/** Another wallet with the same seed may have been faster. */
export async function checkInputsUnspent(
  explorer: Explorer,
  extra: BitcoinOperationExtra,
): Promise<void> {
  const problem = await findInputProblem(explorer, extra)
  if (problem) throw new InvalidTransactionError(problem)
}

async function findInputProblem(
  explorer: Explorer,
  { inputRefs = [] }: BitcoinOperationExtra,
): Promise<string | undefined> {
  for (const hash of new Set(inputRefs.map(input => input.hash))) {
    // Every other failure is the explorer's, and a later try may succeed.
    const transaction = await findOnService(explorer.fetchUtxoTx(hash))
    if (!transaction) return 'tx not found'
    const isSpent = transaction.outputs.some(
      ({ output_index, spent_at_height }) =>
        (spent_at_height ?? 0) > 0 &&
        inputRefs.some(input => input.hash === hash && input.outputIndex === output_index),
    )
    if (isSpent) return COINS_SPENT
  }
  return undefined
}
