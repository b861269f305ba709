import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { hashOf } from '../services/hash.ts'
import { createNearChain } from './near/chain.ts'
import { createIndexerService, type PoolFacts } from './near/indexer-service.ts'
import { addressAt, nearApp } from './near/near-app.ts'
import { createNodeService } from './near/node-service.ts'

const NEAR = 10n ** 24n

export const pools: PoolFacts[] = [
  { account_id: 'harbour.poolv1.near', name: 'Harbour', stake: 2_100_000n * NEAR, fee: 5 },
  { account_id: 'northern-light.poolv1.near', stake: 9_800_000n * NEAR, fee: 1 },
  { account_id: 'three-rivers.pool.near', stake: 640_000n * NEAR, fee: 10 },
  { account_id: 'greedy.poolv1.near', stake: 12_000n * NEAR, fee: 100 },
  { account_id: 'bare-node.near', stake: 20_000_000n * NEAR },
]

export const apps = [nearApp]

export const chain = createNearChain(
  pools.flatMap(({ account_id, fee }) => (fee === undefined ? [] : [account_id])),
)

/** The device's first account. */
export const owner = addressAt(splitDerivationPath("44'/397'/0'/0'/0'"))
for (const amount of [250n, 40n, 3n]) chain.pay(owner, amount * NEAR)
chain.close()

/** Somebody without an account so far. */
export const friend = hashOf('friend')

const node = createNodeService(chain)
const indexer = createIndexerService(chain, pools)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_near: {
      infra: {
        API_NEAR_PRIVATE_NODE: addressOf(node.name),
        API_NEARBLOCKS_INDEXER: addressOf(indexer.name),
      },
      preferredValidator: 'harbour.poolv1.near',
    },
  },
})

export const road: SandboxRoad = { currencyId: 'near', recipient: friend, amount: '12.5' }
