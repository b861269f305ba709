import { InvalidTransactionError } from '#core/errors/coin-errors.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { getExplorer } from '../explorer/currency-explorer.ts'
import type { Explorer } from '../explorer/explorer.ts'
import type { BitcoinOperationExtra } from '../model/operation-extra.ts'

export const broadcast: AccountBridge['broadcast'] = async ({ account, signedOperation }) => {
  const { operation, signature } = signedOperation
  const explorer = getExplorer(account.currency.id)
  await requireUnspentInputs(explorer, operation.extra)
  return patchOperationWithHash(operation, await explorer.broadcastTx(signature))
}

/** Another wallet with the same seed may have been faster. */
async function requireUnspentInputs(
  explorer: Explorer,
  { inputRefs = [] }: BitcoinOperationExtra,
): Promise<void> {
  for (const hash of new Set(inputRefs.map(input => input.hash))) {
    const { outputs } = await explorer.fetchUtxoTx(hash).catch(cause => {
      throw new InvalidTransactionError('tx not found', {}, { cause })
    })
    const isSpent = outputs.some(
      ({ output_index, spent_at_height }) =>
        (spent_at_height ?? 0) > 0 &&
        inputRefs.some(input => input.hash === hash && input.outputIndex === output_index),
    )
    if (isSpent) throw new InvalidTransactionError('utxos already spent')
  }
}
