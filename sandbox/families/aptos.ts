import type { FamilySettings, SandboxRoad } from '../family.ts'
import { hashOf } from '../services/hash.ts'
import { aptosApp } from './aptos/aptos-app.ts'
import { createAptosChain } from './aptos/chain.ts'
import { createIndexerService } from './aptos/indexer-service.ts'
import { addressAt } from './aptos/keys.ts'
import { createNodeService } from './aptos/node-service.ts'
import { APT, type Pool } from './aptos/state.ts'
import { cake, usdc } from './aptos/tokens.ts'

export const apps = [aptosApp]
export const tokens = [usdc, cake]

/** Somebody without an account on the chain so far. */
export const friend = addressAt(99)

const bank = `0x${hashOf('bank')}`
export const pools: Pool[] = [
  { address: `0x${hashOf('harbour')}`, name: 'harbour.apt', commission: 5 },
  { address: `0x${hashOf('north')}`, name: '', commission: 8.5 },
]

const apt = (amount: number) => BigInt(Math.round(amount * 1e8))

export const chain = createAptosChain({
  sequences: new Map([[bank, 0]]),
  holdings: new Map([
    [`${bank} ${APT}`, apt(1_000_000)],
    [`${bank} ${usdc.contractAddress}`, 10n ** 15n],
    [`${bank} ${cake.contractAddress}`, 10n ** 15n],
    ...pools.map(({ address }, index) => [`${address} ${APT}`, apt(4e6 / (index + 1))] as const),
  ]),
  stakes: new Map(),
})

const toBytes = (address: string) => Buffer.from(address.slice(2), 'hex')

function pay(recipient: string, asset: string, amount: bigint): void {
  const units = Buffer.alloc(8)
  units.writeBigUInt64LE(amount)
  const target = toBytes(recipient)
  chain.pay(
    bank,
    asset.includes('::')
      ? {
          function: '0x1::aptos_account::transfer_coins',
          typeArguments: [asset],
          args: [target, units],
        }
      : {
          function: '0x1::primary_fungible_store::transfer',
          typeArguments: ['0x1::fungible_asset::Metadata'],
          args: [toBytes(asset), target, units],
        },
  )
}

const owner = addressAt(0)
pay(owner, APT, apt(120))
pay(owner, APT, apt(7.5))
pay(owner, usdc.contractAddress, 250_000_000n)
pay(owner, cake.contractAddress, apt(40))
pay(addressAt(1), APT, apt(20))
chain.close()

const node = createNodeService(chain)
const indexer = createIndexerService(chain, pools)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  env: {
    APTOS_API_ENDPOINT: addressOf(node.name),
    APTOS_INDEXER_ENDPOINT: addressOf(indexer.name),
    APTOS_ENABLE_TOKENS: 'true',
    APTOS_ENABLE_STAKING: 'true',
  },
})

export const road: SandboxRoad = { currencyId: 'aptos', recipient: friend, amount: '12.5' }
