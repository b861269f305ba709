import type { FamilySettings } from '../family.ts'
import type { SandboxService } from '../service.ts'
import type { Chain } from './bitcoin/chain/chain.ts'
import { chainCurrencyIds } from './bitcoin/chain/chain-rules.ts'
import { findChain } from './bitcoin/chain/chains.ts'
import { createExplorerService } from './bitcoin/chain/explorer-service.ts'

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

/** Milliseconds. */
const PATIENCE = 20_000

/** Nobody mines in a sandbox that runs by itself, so each question may find a new block. */
function mineOverdue(chain: Chain): void {
  const overdue = Date.now() - PATIENCE
  if (chain.listWaiting().some(({ receivedAt }) => receivedAt.getTime() < overdue)) chain.mine()
}
