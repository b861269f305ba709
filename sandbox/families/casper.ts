import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { addressAt, casperApp } from './casper/casper-app.ts'
import { createCasperChain, createIndexerService, createNodeService } from './casper/services.ts'

const CSPR = 10n ** 9n

export const apps = [casperApp]

/** People whose keys are far from the device's first ones. */
const somebody = (index: number) => addressAt(splitDerivationPath(`44'/506'/7'/0/${index}`))

export const chain = createCasperChain(somebody(0))
/** The device's first account. */
export const owner = addressAt(splitDerivationPath("44'/506'/0'/0/0"))
for (const amount of [800n, 120n, 35n]) chain.pay(owner, amount * CSPR)
export const friend = somebody(1)
chain.payToken(owner, friend, 10n ** 18n)
chain.close()

const node = createNodeService(chain)
const indexer = createIndexerService(chain)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_casper: {
      infra: {
        API_CASPER_NODE_ENDPOINT: addressOf(node.name),
        API_CASPER_INDEXER: addressOf(indexer.name),
      },
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'casper',
  recipient: friend,
  amount: '12.5',
  memo: '18446744073709551614',
}
