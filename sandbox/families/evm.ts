import { serviceFeatures } from '#core/feature-flags/definitions/services.ts'
import type { DeviceApp } from '../device/device-app.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import type { SandboxService } from '../service.ts'
import { ethereumApp } from './evm/app/ethereum-app.ts'
import { chainRows } from './evm/chain/chain-rows.ts'
import { createExplorerService } from './evm/services/explorer-service.ts'
import { createNodeService } from './evm/services/node-service.ts'
import { sanctionsService } from './evm/services/sanctions-service.ts'
import { scanService } from './evm/services/scan-service.ts'

export { tokens, unpricedTokens } from './evm/chain/chain-rows.ts'
export { describe, metadata } from './evm/services/description-services.ts'

export const explorer = createExplorerService()
export const node = createNodeService()
export const services: SandboxService[] = [explorer, node, scanService, sanctionsService]

export function settings(addressOf: (service: string) => string): FamilySettings {
  const entries = chainRows.map(({ currencyId, explorerId }) => {
    const uri = `${addressOf(node.name)}/${currencyId}`
    const maker = { type: 'taliso', explorerId }
    const config = explorerId
      ? // The explorer estimates no gas: its chains have a node beside it.
        { node: { ...maker, uri }, explorer: maker, gasTracker: maker }
      : {
          node: { type: 'external', uri },
          explorer: { type: 'etherscan', uri: `${addressOf(scanService.name)}/${currencyId}` },
        }
    return [
      `config_currency_${currencyId}`,
      { status: { type: 'active' }, checkSanctionedAddress: true, ...config },
    ]
  })
  return {
    env: {
      EXPLORER: addressOf(explorer.name),
      SANCTIONED_ADDRESSES_URL: `${addressOf(sanctionsService.name)}/list`,
      FEATURE_FLAGS: JSON.stringify({
        stakePrograms: {
          enabled: true,
          params: { list: [...(staked.params?.list ?? []), 'ethereum'] },
        },
        ethStakingProviders: { enabled: true, params: { listProvider: stakeProviders } },
      }),
    },
    config: Object.fromEntries(entries),
  }
}

const { default: staked } = serviceFeatures.stakePrograms

/** Both are played by one embedded app. */
const stakeProviders = [
  {
    id: 'sandbox_pool',
    name: 'Sandbox Pool',
    icon: 'ethereum:crypto',
    kovaAppId: 'sandbox-dapp',
    lst: true,
    rewardsStrategy: 'compounded',
  },
  {
    id: 'sandbox_validator',
    name: 'Sandbox Validator',
    icon: 'ethereum:crypto',
    kovaAppId: 'sandbox-dapp',
    min: 32,
    rewardsStrategy: 'claimed',
  },
]

export const apps: DeviceApp[] = [ethereumApp]

/** Behind the maker's explorer, on a rollup and behind a public explorer. */
export const road: SandboxRoad[] = chainRows.map(({ currencyId }) => ({
  currencyId,
  recipient: '0x000000000000000000000000000000000000dEaD',
  amount: '0.25',
}))
