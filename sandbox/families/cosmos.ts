import { bech32 } from '@scure/base'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { hashOf } from '../services/hash.ts'
import { createCosmosChain } from './cosmos/chain.ts'
import { cosmosApp } from './cosmos/cosmos-app.ts'
import { addressOf } from './cosmos/keys.ts'
import { createLcdService, type ValidatorFacts } from './cosmos/lcd-service.ts'
import { retiredType } from './cosmos/messages.ts'
import { type Network, networks } from './cosmos/networks.ts'

export const apps = [cosmosApp]

const addressFor = (prefix: string, name: string) =>
  bech32.encode(prefix, bech32.toWords(Buffer.from(hashOf(name).slice(0, 40), 'hex')))

const getUnits = ({ id }: Network) =>
  10n ** BigInt(getCryptoCurrencyById(id).units[0]?.magnitude ?? 0)

const validators = new Map(
  networks.map((network): [string, ValidatorFacts[]] => [
    network.id,
    ['Harbour', 'Northern Light', 'Three Rivers'].map((name, index) => ({
      address: addressFor(`${network.prefix}valoper`, name),
      name,
      commission: `0.0${index + 3}0000000000000000`,
      tokens: getUnits(network) * BigInt(9_000_000 - index * 2_000_000),
    })),
  ]),
)

export const validatorsOf = (id: string): ValidatorFacts[] => validators.get(id) ?? []

/** Somebody without an account so far. */
export const friendOn = (id: string): string =>
  addressFor(networks.find(network => network.id === id)?.prefix ?? '', 'friend')

/** More than a page of them, so that the wallet has to turn it. */
const manyPayments = new Set(['axelar', 'stride', 'xion'])

function openChain(network: Network) {
  const { id, denom, prefix, rewardDenom } = network
  const unit = getUnits(network)
  const opening = [denom, ...(rewardDenom ? [rewardDenom] : [])]
  const bank = addressFor(prefix, 'bank')
  const chain = createCosmosChain(
    network,
    bank,
    opening.map(name => ({ denom: name, amount: String(10n ** 9n * unit) })),
  )
  const path = getAccountPath(getCryptoCurrencyById(id), '', 0)
  const owner = addressOf(prefix, splitDerivationPath(path))
  const send = (amount: bigint) =>
    chain.run(bank, {
      '@type': '/cosmos.bank.v1beta1.MsgSend',
      from_address: bank,
      to_address: owner,
      amount: [{ denom, amount: String(amount) }],
    })
  send(250n * unit)
  send(40n * unit)
  for (let count = manyPayments.has(id) ? 101 : 0; count > 0; count--) {
    send(unit / 100n)
    if (count === 47)
      chain.run(bank, { '@type': retiredType, from_address: bank, to_address: owner })
  }
  chain.close()
  return chain
}

export const chains = new Map(networks.map(network => [network.id, openChain(network)]))

const lcd = createLcdService(chains, validatorsOf)
export const services = [lcd]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: Object.fromEntries(
    networks.map(({ id }) => [`config_currency_${id}`, { lcd: `${addressOf(lcd.name)}/${id}` }]),
  ),
})

/** Each with something that no other one has: its keys, its epochs, or the age of its nodes. */
const walked = [
  'cosmos',
  'osmo',
  'dydx',
  'injective',
  'babylon',
  'mantra',
  'axelar',
  'crypto_org',
  'stride',
]

export const road: SandboxRoad[] = walked.map(id => ({
  currencyId: id,
  recipient: friendOn(id),
  amount: '12.5',
  memo: 'Rent & <more>',
}))
