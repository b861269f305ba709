import type { FamilySettings, SandboxRoad } from '../family.ts'
import { createIconChain } from './icon/chain.ts'
import { addressAt, iconApp } from './icon/icon-app.ts'
import { createIconNode, createIconTracker } from './icon/services.ts'

export const apps = [iconApp]

export const chain = createIconChain()
/** They are no part of the balance that the network tells. */
export const stakes = new Map<string, bigint>()

const ICX = 10n ** 18n
const owner = addressAt(0)
for (const amount of [900n, 65n, 20n]) {
  chain.pay(owner, amount * ICX)
  chain.close()
}

const node = createIconNode(chain, stakes)
const tracker = createIconTracker(chain)
export const services = [node, tracker]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_icon: { node: addressOf(node.name), tracker: addressOf(tracker.name) },
  },
})

export const road: SandboxRoad = {
  currencyId: 'icon',
  recipient: addressAt(9),
  amount: '12.5',
}
