import type { FamilySettings, SandboxRoad } from '../family.ts'
import type { SandboxService } from '../service.ts'
import type { Chain } from './bitcoin/chain/chain.ts'
import { chainCurrencyIds, getChainRules } from './bitcoin/chain/chain-rules.ts'
import { findChain } from './bitcoin/chain/chains.ts'
import { createExplorerService } from './bitcoin/chain/explorer-service.ts'
import { getFaucetAddress } from './bitcoin/chain/faucet.ts'

export { apps } from './bitcoin/app/apps.ts'

const explorer = createExplorerService(async currencyId => {
  const chain = await findChain(currencyId)
  if (chain) mineOverdue(chain)
  return chain
})

export const services: SandboxService[] = [explorer]

export function settings(addressOf: (service: string) => string): FamilySettings {
  const url = addressOf(explorer.name)
  const config = { status: { type: 'active' }, explorer: { url } }
  const entries = chainCurrencyIds.map(id => [`config_currency_${id}`, config])
  return { config: Object.fromEntries(entries) }
}

/** No coin of the test account covers the payment alone. */
export const road: SandboxRoad[] = chainCurrencyIds
  // Its addresses are not those that the app of the test networks shows.
  .filter(id => id !== 'bitcoin_regtest')
  .map(currencyId => ({
    currencyId,
    recipient: getFaucetAddress(getChainRules(currencyId)),
    amount: '15.1',
  }))

/** Milliseconds. */
const PATIENCE = 20_000
/** Also with nothing in it. */
const BLOCK_TIME = 10 * 60_000

/** Nobody mines in a sandbox that runs by itself, so each question may find a new block. */
function mineOverdue(chain: Chain): void {
  const overdue = Date.now() - PATIENCE
  const hasWaited = chain.listWaiting().some(({ receivedAt }) => receivedAt.getTime() < overdue)
  const isBlockDue = Date.now() - chain.getLatestBlock().time.getTime() > BLOCK_TIME
  if (hasWaited || isBlockDue) chain.mine()
}
