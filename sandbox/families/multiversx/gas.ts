import type { SentTransaction } from './read-transaction.ts'

export const gasRules = {
  erd_chain_id: '1',
  erd_denomination: 18,
  erd_min_gas_limit: 50_000,
  erd_min_gas_price: 1_000_000_000,
  erd_gas_per_data_byte: 1500,
  erd_gas_price_modifier: '0.01',
}

type Gas = Pick<SentTransaction, 'gasLimit' | 'gasPrice' | 'data'>

/** What the transaction takes before a contract begins to work. */
export const countOwnGas = ({ data = '' }: Pick<Gas, 'data'>): number =>
  gasRules.erd_min_gas_limit + gasRules.erd_gas_per_data_byte * Buffer.from(data, 'base64').length

export function countFee({ gasLimit, gasPrice, data = '' }: Gas): bigint {
  const own = countOwnGas({ data })
  return BigInt(own) * BigInt(gasPrice) + BigInt(gasLimit - own) * BigInt(gasPrice / 100)
}
