import { bytesToHex } from '@noble/hashes/utils.js'
import { InvalidTransactionError } from '#core/errors/coin-errors.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { hashTransaction } from '../bytes/serialize-transaction.ts'
import { splitTransaction } from '../bytes/split-transaction.ts'
import { bitcoinCurrencySettings } from '../currency-settings.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { Explorer } from '../node/explorer.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'

export const broadcast: AccountBridge['broadcast'] = async ({ account, signedOperation }) => {
  const { operation, signature } = signedOperation
  const { id: currencyId } = account.currency
  const explorer = getExplorer(currencyId)
  try {
    await checkInputsUnspent(explorer, operation.extra)
    return patchOperationWithHash(operation, await explorer.broadcastTx(signature))
  } catch (error) {
    // Perhaps only the answer was lost: who then pays anew would pay twice.
    const id = await findSentTransaction(explorer, signature, currencyId)
    if (id) return patchOperationWithHash(operation, id)
    throw error
  }
}

async function findSentTransaction(
  explorer: Explorer,
  hex: string,
  currencyId: string,
): Promise<string | undefined> {
  try {
    const { hasExtraData } = bitcoinCurrencySettings(currencyId)
    const hash = hashTransaction(splitTransaction(hex, true, hasExtraData, [currencyId]))
    return (await explorer.fetchUtxoTx(bytesToHex(hash.reverse()))).id
  } catch {
    return undefined // the failure before this one tells more
  }
}

/** Another wallet with the same seed may have been faster. */
export async function checkInputsUnspent(
  explorer: Explorer,
  { inputRefs = [] }: BitcoinOperationExtra,
): Promise<void> {
  for (const hash of new Set(inputRefs.map(input => input.hash))) {
    const { outputs } = await explorer.fetchUtxoTx(hash).catch(cause => {
      // Every other failure is the explorer's, and a later try may succeed.
      const isUnknown = isHttpError(cause) && cause.status === 404
      throw isUnknown ? new InvalidTransactionError('tx not found', {}, { cause }) : cause
    })
    const isSpent = outputs.some(
      ({ output_index, spent_at_height }) =>
        (spent_at_height ?? 0) > 0 &&
        inputRefs.some(input => input.hash === hash && input.outputIndex === output_index),
    )
    if (isSpent) throw new InvalidTransactionError('utxos already spent')
  }
}
