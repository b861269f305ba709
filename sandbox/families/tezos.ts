import { b58Encode, PrefixV2 } from '@taquito/utils'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { hashOf } from '../services/hash.ts'
import { createTezosChain } from './tezos/chain.ts'
import { createIndexerService } from './tezos/indexer-service.ts'
import { createNodeService } from './tezos/node-service.ts'
import type { Baker, Token } from './tezos/state.ts'
import { addressAt, keyAt, tezosApp } from './tezos/tezos-app.ts'

const addressFor = (name: string) =>
  b58Encode(hashOf(name).slice(0, 40), PrefixV2.Ed25519PublicKeyHash)
const contractFor = (name: string) => b58Encode(hashOf(name).slice(0, 40), PrefixV2.ContractHash)

export const apps = [tezosApp]

const tez = (amount: number) => BigInt(Math.round(amount * 1e6))
const bank = addressFor('tezos bank')
/** Somebody without an account on the chain so far. */
export const friend = addressFor('tezos friend')

/** The second one takes no stakes. */
export const bakers: Baker[] = [
  { address: addressFor('harbour'), name: 'Harbour Bakery', limit: 5, fee: 0.1, own: tez(900_000) },
  { address: addressFor('north'), name: 'Northern Oven', limit: 0, fee: 1, own: tez(500_000) },
  { address: addressFor('rivers'), name: 'Three Rivers', limit: 9, fee: 0.05, own: tez(300_000) },
]

const issue = (
  name: string,
  symbol: string,
  decimals: number,
  standard: Token['standard'],
): Token => ({
  address: contractFor(name),
  alias: name,
  standard,
  tokenId: '0',
  metadata: { name, symbol, decimals: String(decimals) },
  holdings: new Map([[bank, 10n ** 15n]]),
})
const issued = [
  issue('Harbour Dollar', 'HUSD', 6, 'fa2'),
  // An older contract has one token, and takes its calls in another form.
  issue('Wrapped Grain', 'wGRN', 8, 'fa1.2'),
]
export const tokens = issued.map(({ address, standard, tokenId, metadata }) => ({
  ...makeToken(
    `tezos/${standard}/${address.toLowerCase()}`,
    [metadata.name, metadata.symbol, Number(metadata.decimals)],
    address,
  ),
  tokenIdentifier: tokenId,
}))

export const chain = createTezosChain(
  {
    accounts: new Map([
      [
        bank,
        {
          free: tez(10_000_000),
          counter: 1,
          publicKey: 'known',
          staked: 0n,
          requests: [],
        },
      ],
    ]),
    tokens: issued,
    counter: 1,
    nextId: 1,
  },
  bakers,
)

export const payCoins = (destination: string, amount: number): void =>
  chain.pay(bank, { destination, amount: String(tez(amount)) })

const pair = (...args: object[]) => ({ prim: 'Pair', args })
function payTokens({ address, standard }: Token, recipient: string, amount: string): void {
  const [from, to, int] = [{ string: bank }, { string: recipient }, { int: amount }]
  const value =
    standard === 'fa2'
      ? [pair(from, [pair(to, pair({ int: '0' }, int))])]
      : pair(from, pair(to, int))
  chain.pay(bank, { destination: address, parameters: { entrypoint: 'transfer', value } })
}

const pathOf = (account: number) => splitDerivationPath(`44'/1729'/${account}'/0'`)
export const ownAddress = (account: number, curve?: number): string =>
  addressAt(pathOf(account), curve)

const owner = ownAddress(0)
payCoins(owner, 320)
payCoins(owner, 45.5)
for (const token of issued) payTokens(token, owner, '250000000')
payCoins(ownAddress(1), 20)
// Has delegated as people did until 2019.
const elder = ownAddress(2)
payCoins(elder, 30)
chain.pay(elder, { kind: 'reveal', public_key: keyAt(pathOf(2)) })
chain.pay(elder, { kind: 'origination', balance: String(tez(10)) })
chain.close()

const node = createNodeService(chain)
const indexer = createIndexerService(chain, bakers)
export const services = [node, indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_tezos: { node: addressOf(node.name), indexer: addressOf(indexer.name) },
  },
})

export const road: SandboxRoad = { currencyId: 'tezos', recipient: friend, amount: '12.5' }
