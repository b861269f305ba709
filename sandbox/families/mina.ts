import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { jsonService } from '../service.ts'
import { createMinaChain } from './mina/chain.ts'
import { addressAt, addressOfSomebody } from './mina/keys.ts'
import { minaApp } from './mina/mina-app.ts'
import { createNodeService } from './mina/node-service.ts'

const MINA = 10n ** 9n

export const producers = ['Harbour', 'Northern Light', 'Three Rivers'].map((name, index) => ({
  validatorAddress: addressOfSomebody(name),
  validatorName: name,
  validatorFee: 5 * index,
  delegatorsCount: 900 - 300 * index,
  validatorImg: null,
}))

export const apps = [minaApp]

export const chain = createMinaChain(addressOfSomebody('bank'))
for (const { validatorAddress } of producers) chain.pay(validatorAddress, 50_000n * MINA)
/** The device's first account. */
export const owner = addressAt(splitDerivationPath("44'/12586'/0'/0/0"))
for (const amount of [900n, 45n, 12n]) chain.pay(owner, amount * MINA)
chain.close()

/** Somebody without an account so far. */
export const friend = addressOfSomebody('friend')

const node = createNodeService(chain)

/** One producer a page. */
const directory = jsonService('mina-validators', {
  '/': ({ page }) => ({
    content: producers.slice(Number(page), Number(page) + 1),
    last: Number(page) >= producers.length - 1,
  }),
})
export const services = [node, directory]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_mina: {
      infra: {
        API_MINA_ROSETTA_NODE: addressOf(node.name),
        API_MINA_GRAPHQL_NODE: `${addressOf(node.name)}/graphql`,
        API_MINA_VALIDATORS: addressOf(directory.name),
      },
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'mina',
  recipient: friend,
  amount: '12.5',
  memo: 'invoice 42',
}
