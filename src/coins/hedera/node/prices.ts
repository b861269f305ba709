import { createAsyncCache } from '#core/async/async-cache.ts'
import { askMirror } from './mirror-node.ts'

type Rate = { cent_equivalent: number; hbar_equivalent: number }

/** The rate by which the network charges: so many cents for so many coins. */
export const fetchExchangeRate = createAsyncCache(
  async () => (await askMirror<{ current_rate: Rate }>('network/exchangerate')).current_rate,
  () => 'rate',
  { ttl: 60_000 },
)

type FeeRecord = { transaction_type: string; gas: number | string }

/** In tinybars for a unit of gas. */
export const fetchGasPrice = createAsyncCache(
  async () => {
    const { fees } = await askMirror<{ fees: FeeRecord[] }>('network/fees')
    const found = fees.find(({ transaction_type }) => transaction_type === 'ContractCall')
    return found && BigInt(found.gas)
  },
  () => 'gas',
  { ttl: 60_000 },
)

/** What this very transaction costs, in ten-billionths of a dollar: it may open an account. */
export async function fetchFeeOf(transaction: Uint8Array): Promise<bigint> {
  const { total } = await askMirror<{ total: number | string }>(
    'network/fees',
    { mode: 'STATE' },
    { data: transaction, contentType: 'application/protobuf' },
  )
  return BigInt(total)
}
