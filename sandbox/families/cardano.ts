import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { addressAt, addressBytesAt, cardanoApp } from './cardano/cardano-app.ts'
import { createCardanoChain } from './cardano/chain.ts'
import { createIndexerService, epochService } from './cardano/indexer-service.ts'

export const apps = [cardanoApp]

const idOf = (text: string) => bytesToHex(blake2b(utf8ToBytes(text), { dkLen: 28 }))

function makeAsset(name: string, ticker: string, magnitude: number): TokenCurrency {
  const [policyId, tokenIdentifier] = [idOf(name), bytesToHex(utf8ToBytes(ticker))]
  const id = `cardano/native/${policyId}${tokenIdentifier}`
  return { ...makeToken(id, [name, ticker, magnitude], policyId), tokenIdentifier }
}
export const meadow = makeAsset('Meadow', 'MEADOW', 6)
const orchard = makeAsset('Orchard', 'ORCH', 0)
export const tokens = [meadow, orchard]

/** More than the wallet reads at once. */
const islands = Array.from({ length: 70 }, (_, index) => ({
  name: `Island ${index + 1}`,
  ticker: `ISLE${index + 1}`,
  margin: index % 5,
  stake: BigInt(80 - index) * 10n ** 12n,
}))

export const pools = [
  { name: 'Harbour Light', ticker: 'HARB', margin: 2, stake: 61_000_000_000_000n },
  { name: 'North Wind', ticker: 'NORTH', margin: 0, stake: 18_500_000_000_000n },
  { name: 'Old Oak Staking', ticker: 'OAK', margin: 3.5, stake: 42_300_000_000_000n },
  { name: 'Small Pond', ticker: 'POND', margin: 1, stake: 950_000_000_000n },
  ...islands,
].map(pool => ({ ...pool, poolId: idOf(pool.name) }))

export const chain = createCardanoChain(pools)

const pathOf = (text: string) => splitDerivationPath(`1852'/1815'/${text}`)
export const bytesAt = (path: string) => bytesToHex(addressBytesAt(pathOf(path)))
const ada = (amount: number) => BigInt(Math.round(amount * 1e6))
const hold = (token: TokenCurrency, amount: bigint) =>
  new Map([[token.contractAddress + token.tokenIdentifier, amount]])

chain.mint(bytesAt("0'/0/0"), ada(210))
chain.mint(bytesAt("0'/0/3"), ada(300), hold(meadow, 250_000_000n))
chain.mint(bytesAt("0'/1/0"), ada(250), hold(orchard, 12n))
chain.mint(bytesAt("0'/1/1"), ada(205))
// Found only because an address before it is used.
chain.mint(bytesAt("0'/0/22"), ada(215.5))

/** Another account, which has delegated long ago and given its vote to nobody. */
chain.mint(bytesAt("1'/0/0"), ada(800))
const stakeKey = bytesAt("1'/0/0").slice(58)
const [pool] = pools
chain.addStake(stakeKey, { deposit: ada(2), rewards: ada(3.25), poolId: pool?.poolId })

const indexer = createIndexerService(chain)
export const services = [indexer, epochService]

export function settings(addressOf: (service: string) => string): FamilySettings {
  return {
    env: {
      CARDANO_API_ENDPOINT: addressOf(indexer.name),
      CARDANO_EPOCH_PARAMS_ENDPOINT: `${addressOf(epochService.name)}/current`,
    },
  }
}

export const friend = addressAt(pathOf("99'/0/0"))

/** No single coin is enough. */
export const road: SandboxRoad = {
  currencyId: 'cardano',
  recipient: friend,
  amount: '220.25',
  memo: 'for the garden',
}
