import { z } from 'zod'
import type { EvmCurrencyConfig } from '#coins/evm/config.ts'
import { ask, withRpcApi } from '#coins/evm/node/rpc-client.ts'

/** Whose fees are paid in a token. */
const CIP64 = '0x7b'

const transactionSchema = z.object({
  type: z.string().optional(),
  feeCurrency: z
    .string()
    .regex(/^0x[0-9a-fA-F]{40}$/)
    .nullish(),
  input: z.string().optional(),
})

export type SentTransaction = {
  /** In lower case; nothing for CELO. */
  feeCurrency?: string
  /** What was called. */
  input?: string
}

/** What explorers do not tell of a transaction. */
export async function getSentTransaction(
  config: EvmCurrencyConfig,
  hash: string,
): Promise<SentTransaction> {
  if (!/^0x[0-9a-fA-F]{64}$/.test(hash)) throw new Error(`Invalid Celo tx hash: ${hash}`)
  const answer = await withRpcApi(config, client => ask(client, 'eth_getTransactionByHash', [hash]))
  const { data } = transactionSchema.safeParse(answer)
  if (!data) throw new Error(`Celo tx ${hash} not found`)
  const { type, feeCurrency, input } = data
  if (type?.toLowerCase() !== CIP64) return { input }
  if (!feeCurrency) throw new Error(`Celo tx ${hash} is CIP-64 but feeCurrency is missing`)
  return { input, feeCurrency: feeCurrency.toLowerCase() }
}
