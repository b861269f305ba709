import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { addressAt, algorandApp } from './algorand/algorand-app.ts'
import { createAlgorandChain } from './algorand/chain.ts'
import { createIndexerService, createNodeService } from './algorand/services.ts'

export const apps = [algorandApp]
export const chain = createAlgorandChain()

const issue = (id: string, name: string, ticker: string) =>
  makeToken(`algorand/asa/${id}`, [name, ticker, 6], id)

export const usdc = issue('31566704', 'USD Coin', 'USDC')
export const tether = issue('312769', 'Tether USDt', 'USDt')
export const tokens = [usdc, tether]

/** Somebody who accepts USDC. */
export const friend = addressAt(98)
/** Somebody without an account so far. */
export const stranger = addressAt(99)

const owner = addressAt(0)
const saver = addressAt(1)
const lent = addressAt(2)
const algo = 1_000_000n
chain.pay(friend, 500n * algo)
chain.pay(friend, 10n * algo, usdc.contractAddress)
chain.pay(owner, 850n * algo)
chain.close()
chain.pay(owner, 64_250_000n)
chain.pay(owner, 320n * algo, usdc.contractAddress)
chain.pay(saver, 25n * algo)
chain.pay(lent, 3n * algo)
chain.close()
// From the years when holding ALGO was enough to earn some.
chain.change(saver, { rewards: 1_730_000n })
// The key that owns it by now is not the device's.
chain.change(lent, { owner: friend })

const details = new Map(
  tokens.map(({ contractAddress, name, units }) => [
    contractAddress,
    { decimals: units[0]?.magnitude ?? 0, name },
  ]),
)
const node = createNodeService(chain, details)
const indexer = createIndexerService(chain)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_algorand: {
      status: { type: 'active' },
      node: addressOf(node.name),
      indexer: addressOf(indexer.name),
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'algorand',
  recipient: friend,
  amount: '12.5',
  memo: 'Invoice 4711',
}
