import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { createKaspaChain } from './kaspa/chain.ts'
import { createIndexerService } from './kaspa/indexer-service.ts'
import { addressAt, kaspaApp, lockAt } from './kaspa/kaspa-app.ts'

export const apps = [kaspaApp]

export const chain = createKaspaChain()
const coins: [path: string, amount: bigint][] = [
  ["44'/111111'/0'/0/0", 2_000_000_000n],
  ["44'/111111'/0'/0/3", 1_500_000_000n],
  ["44'/111111'/0'/1/0", 9_000_000_000n],
]
for (const [path, amount] of coins) chain.mint(lockAt(splitDerivationPath(path)), amount)

const indexer = createIndexerService(chain)
export const services = [indexer]

export function settings(addressOf: (service: string) => string): FamilySettings {
  return { env: { API_KASPA_ENDPOINT: addressOf(indexer.name) } }
}

/** The first two coins are not enough. */
export const road: SandboxRoad = {
  currencyId: 'kaspa',
  recipient: addressAt(splitDerivationPath("44'/111111'/99'/0/0")),
  amount: '42.5',
}
