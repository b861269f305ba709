import { hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { hashOf } from '../services/hash.ts'
import { createPolkadotChain } from './polkadot/chain.ts'
import { createIndexerService } from './polkadot/indexer-service.ts'
import { type Network, networks, publicKeyAt } from './polkadot/networks.ts'
import { createNodeService } from './polkadot/node-service.ts'
import { polkadotApp } from './polkadot/polkadot-app.ts'

export const apps = [polkadotApp]

const addressFor = ({ addressOf }: Network, name: string) => addressOf(hexToBytes(hashOf(name)))

const VALIDATORS = 24

function openChain(network: Network) {
  const validators = Array.from({ length: VALIDATORS }, (_, index) =>
    addressFor(network, `validator ${index}`),
  )
  const chain = createPolkadotChain(network, addressFor(network, 'bank'), validators)
  const owner = network.addressOf(publicKeyAt(splitDerivationPath("44'/354'/0'/0'/0'")))
  chain.pay(owner, 350n * network.unit)
  chain.pay(owner, 50n * network.unit)
  chain.close()
  return chain
}

export const chains = new Map(networks.map(network => [network.id, openChain(network)]))

const node = createNodeService(chains)
const indexer = createIndexerService(chains)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: Object.fromEntries(
    networks.map(({ id }) => [
      `config_currency_${id}`,
      {
        node: { url: `${addressOf(node.name)}/${id}` },
        indexer: { url: `${addressOf(indexer.name)}/${id}` },
      },
    ]),
  ),
})

export const road: SandboxRoad[] = networks.map(network => ({
  currencyId: network.id,
  recipient: addressFor(network, 'friend'),
  amount: '12.5',
}))
