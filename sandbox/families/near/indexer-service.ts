import { hexToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { jsonService, type SandboxService } from '../../service.ts'
import type { NearChain } from './chain.ts'

export type PoolFacts = {
  account_id: string
  name?: string
  stake: bigint
  /** In percent. A validator's own account has no contract that could tell one. */
  fee?: number
}

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

function givePage<Item>(items: Item[], next = '0') {
  const [start, end] = [Number(next), Number(next) + PAGE_SIZE]
  const next_page = end < items.length ? String(end) : null
  return { data: items.slice(start, end), meta: { next_page } }
}

export function createIndexerService(chain: NearChain, pools: PoolFacts[]): SandboxService {
  return jsonService('near-indexer', {
    '/v3/accounts/:address/txns': ({ address = '', next }) => {
      chain.keepTime()
      const entries = chain
        .listEntries(address)
        .filter(({ transaction }) => !transaction.isReceipt)
        .map(({ hash, transaction, block }) => ({
          transaction_hash: hash,
          signer_account_id: transaction.signerId,
          receiver_account_id: transaction.receiverId,
          block_timestamp: `${block.time.getTime()}000000`,
          block: {
            block_hash: base58.encode(hexToBytes(block.hash)),
            block_height: String(block.height),
          },
          actions: [
            {
              action: transaction.method ? 'FUNCTION_CALL' : 'TRANSFER',
              method: transaction.method ?? null,
            },
          ],
          actions_agg: { deposit: String(transaction.deposit) },
          outcomes_agg: { transaction_fee: String(transaction.fee) },
          outcomes: { status: !transaction.isFailed },
        }))
      return givePage(entries, next)
    },

    '/v3/kitwallet/staking-deposits/:address': ({ address = '' }) =>
      chain.listPools(address).map(pool => ({
        validator_id: pool,
        deposit: String(chain.getPoolAccount(address, pool).staked),
      })),

    '/v3/validators': ({ next }) =>
      givePage(
        pools.map(({ account_id, name, stake, fee }) => ({
          account_id,
          name: name ?? null,
          logo: null,
          current_epoch_stake: String(stake),
          fee_numerator: fee ?? null,
          fee_denominator: fee === undefined ? null : 100,
        })),
        next,
      ),
  })
}
