import { jsonService, type SandboxService } from '../../service.ts'
import type { AptosChain } from './chain.ts'
import { APT, getHolding, listHoldings, type Pool } from './state.ts'

type Variables = { address?: string; before?: string; limit?: number }

/** The tables that the wallet asks for, by their names in its query. */
export function createIndexerService(chain: AptosChain, pools: Pool[]): SandboxService {
  const tables: Record<string, (variables: Variables) => object[]> = {
    account_transactions: ({ address = '', before, limit }) =>
      chain
        .listEntries(address)
        .filter(({ version }) => BigInt(version) < BigInt(before ?? 0))
        .slice(0, limit)
        .map(({ version, height }) => ({
          transaction_version: version,
          user_transaction: { block_height: height },
        })),

    current_fungible_asset_balances: ({ address = '' }) =>
      listHoldings(chain.state(), address).map(({ asset, amount }) => ({
        asset_type: asset,
        amount: Number(amount),
        is_frozen: false,
      })),

    current_delegator_balances: ({ address }) =>
      pools
        .filter(pool => !address || chain.state().stakes.has(`${pool.address} ${address}`))
        .map(pool => ({
          pool_address: pool.address,
          current_pool_balance: {
            staking_pool_address: pool.address,
            operator_commission_percentage: pool.commission * 100,
            total_coins: Number(getHolding(chain.state(), pool.address, APT)),
            total_shares: Number(getHolding(chain.state(), pool.address, APT)),
          },
          staking_pool_metadata: {
            operator_aptos_name: pool.name ? [{ domain_with_suffix: pool.name }] : [],
          },
        })),
  }

  return jsonService('aptos-indexer', {
    '/': (_query, body) => {
      chain.keepTime()
      const { query, variables = {} } = body as { query: string; variables?: Variables }
      const name = Object.keys(tables).find(table => query.includes(`${table}(`))
      const rows = name && tables[name]?.(variables)
      return rows ? { data: { [name]: rows } } : { errors: [{ message: 'no such table' }] }
    },
  })
}
