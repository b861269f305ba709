import { BigNumber } from '#core/amounts/big-number.ts'
import type { CardanoCredential, CardanoToken, CardanoUtxo } from '../account.ts'
import type { IndexedOutput, IndexedTransaction } from '../node/indexer.ts'

/** The outputs of the keys that none of the transactions spends. */
export function listUtxos(
  transactions: IndexedTransaction[],
  credentials: CardanoCredential[],
): CardanoUtxo[] {
  const byKey = new Map(credentials.map(credential => [credential.key, credential]))
  const spent = new Set(
    transactions.flatMap(({ inputs }) => inputs.map(({ txId, index }) => `${txId}#${index}`)),
  )
  return transactions.flatMap(({ hash, outputs }) =>
    outputs.flatMap((output, index) => {
      const { paymentKey, address, value } = output
      const paymentCredential = byKey.get(paymentKey)
      if (!paymentCredential || spent.has(`${hash}#${index}`)) return []
      const amount = new BigNumber(value)
      return [{ hash, index, address, amount, tokens: listTokens(output), paymentCredential }]
    }),
  )
}

export const listTokens = ({ tokens }: IndexedOutput): CardanoToken[] =>
  (tokens ?? []).map(({ policyId, assetName, value }) => ({
    policyId,
    assetName,
    amount: new BigNumber(value),
  }))
