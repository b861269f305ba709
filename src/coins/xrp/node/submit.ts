import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from './ask-node.ts'

type SubmitAnswer = {
  engine_result: string
  engine_result_message: string
  applied?: boolean
  queued?: boolean
  tx_json: { hash: string }
}

/** Gives the transaction's hash. Only a validated ledger tells how it ended. */
export async function submitSignedTransaction(
  context: CoinApiContext,
  signed: string,
): Promise<string> {
  const answer = await askNode<SubmitAnswer>(context, 'submit', { tx_blob: signed })
  const { engine_result, engine_result_message, applied, queued, tx_json } = answer
  if (!applied && !queued && engine_result !== 'tefALREADY') throw new Error(engine_result_message)
  if (engine_result !== 'tesSUCCESS') {
    const result = `${engine_result}: ${engine_result_message}`
    context.logger('xrp', `transaction ${tx_json.hash} submitted with preliminary result ${result}`)
  }
  return tx_json.hash
}
