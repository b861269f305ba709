import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { askNode } from './ask-node.ts'

// Amounts are in drops.
export type NetworkInfo = {
  fee: bigint
  /** Every account keeps this much. */
  reserveBase: bigint
  /** And this much for each object that it owns. */
  reserveIncrement: bigint
  /** The ledgers whose transactions the node knows. */
  oldestLedger?: number
  newestLedger?: number
}

type ServerInfo = {
  info: {
    /** Older nodes do not tell. */
    network_id?: number | null
    complete_ledgers: string
    /** Absent while the node has not caught up with the others. */
    validated_ledger?: { base_fee_xrp: number; reserve_base_xrp: number; reserve_inc_xrp: number }
  }
}

/** Screens need it at every key. */
export const fetchNetworkInfo = createAsyncCache(
  async (context: CoinApiContext): Promise<NetworkInfo> => {
    const { info } = await askNode<ServerInfo>(context, 'server_info')
    requireChain('XRP Ledger (network 0)', `XRP Ledger (network ${info.network_id ?? 0})`)
    if (!info.validated_ledger) throw new Error('The XRP node has not caught up with the ledger')
    const { base_fee_xrp, reserve_base_xrp, reserve_inc_xrp } = info.validated_ledger
    // Before a gap, the node's list of an account's transactions would have holes.
    const [, oldest, newest] = /(\d+)-(\d+)$/.exec(info.complete_ledgers) ?? []
    return {
      fee: toDrops(base_fee_xrp),
      reserveBase: toDrops(reserve_base_xrp),
      reserveIncrement: toDrops(reserve_inc_xrp),
      ...(oldest && { oldestLedger: Number(oldest), newestLedger: Number(newest) }),
    }
  },
  ({ currencyId }) => currencyId,
  { ttl: 10_000 },
)

function toDrops(xrp: number): bigint {
  return BigInt(Math.round(xrp * 1e6))
}
