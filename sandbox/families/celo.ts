import type { DeviceApp } from '../device/device-app.ts'
import type { DescribeAssets, FamilySettings, SandboxRoad } from '../family.ts'
import { jsonService, type SandboxService } from '../service.ts'
import { groups } from './celo/addresses.ts'
import { celoApp } from './celo/celo-app.ts'
import { tokens } from './celo/tokens.ts'
import { addChain } from './evm/chain/find-chain.ts'
import { describeToken } from './evm/descriptors.ts'

export { tokens }

addChain('celo', async () => (await import('./celo/open-celo.ts')).openCelo())

/** Names the groups that the chain knows by their addresses only. */
const indexer = jsonService('celo-indexer', {
  '/validator_groups': () => ({
    items: groups.map(({ address, name, votes }) => ({
      address,
      name,
      active_votes: String(votes * 10n ** 18n),
      pending_votes: '0',
    })),
  }),
})

/** So that the device can name a token that is sent or pays the fees. */
export const describe: DescribeAssets = (collection, query) => {
  const { output, chain_id: chainId, contract_address: address = '' } = query
  if (collection !== 'tokens' || output !== 'descriptor' || chainId !== '42220') return []
  return tokens
    .filter(({ contractAddress }) => contractAddress.toLowerCase() === address.toLowerCase())
    .map(({ ticker, units }) => ({
      descriptor: describeToken({
        chainId: Number(chainId),
        address,
        ticker,
        decimals: units[0]?.magnitude ?? 0,
      }),
    }))
}

export const services: SandboxService[] = [indexer]
export const apps: DeviceApp[] = [celoApp]

/** Node and explorer are those of the other EVM chains. */
export function settings(addressOf: (service: string) => string): FamilySettings {
  return {
    env: { API_CELO_INDEXER: addressOf(indexer.name) },
    config: {
      config_currency_celo: {
        node: { type: 'external', uri: `${addressOf('evm-node')}/celo` },
        explorer: { type: 'etherscan', uri: `${addressOf('evm-scan')}/celo` },
      },
    },
  }
}

export const road: SandboxRoad = {
  currencyId: 'celo',
  recipient: '0x000000000000000000000000000000000000dEaD',
  amount: '0.25',
}
