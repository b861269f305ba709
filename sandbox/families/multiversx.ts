import { hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { DescribeAssets, FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { jsonService } from '../service.ts'
import { hashOf } from '../services/hash.ts'
import { signData } from '../services/signed-data.ts'
import { createApiService } from './multiversx/api-service.ts'
import { createMultiversxChain } from './multiversx/chain.ts'
import { gasRules } from './multiversx/gas.ts'
import { addressAt, describeTokenFields, multiversxApp } from './multiversx/multiversx-app.ts'
import { toAddress } from './multiversx/read-transaction.ts'

const EGLD = 10n ** 18n

/** Contracts of the chain itself are numbered. */
const contractAt = (number: number) =>
  toAddress(hexToBytes(`${'1'.padStart(20, '0')}${number.toString(16).padStart(40, '0')}ffff`))

const makeProvider = (number: number, name: string | undefined, stake: number, fee: number) => ({
  contract: contractAt(number),
  owner: toAddress(hexToBytes(hashOf(`owner ${number}`))),
  serviceFee: String(fee * 100),
  aprValue: 7.3 * (1 - fee / 100),
  totalActiveStake: String(BigInt(stake) * EGLD),
  withDelegationCap: false,
  maxDelegationCap: '0',
  ...(name && { identity: { key: name.toLowerCase(), name, avatar: null, url: null } }),
})

export const providers = [
  makeProvider(16, 'Harbour Staking', 412_000, 9),
  makeProvider(17, 'Northern Light', 1_250_000, 15),
  {
    ...makeProvider(18, 'Three Rivers', 100_000, 5),
    withDelegationCap: true,
    maxDelegationCap: String(100_000n * EGLD),
  },
  makeProvider(19, undefined, 8_300, 12),
]

const TOKEN_CONTRACT = contractAt(2)
const makeEsdt = (identifier: string, ...words: Parameters<typeof makeToken>[1]) => ({
  ...makeToken(`multiversx/esdt/${Buffer.from(identifier).toString('hex')}`, words, TOKEN_CONTRACT),
  tokenIdentifier: identifier,
})
export const usdc = makeEsdt('USDC-c76f1f', 'WrappedUSDC', 'USDC', 6)
export const mex = makeEsdt('MEX-455c57', 'MEX', 'MEX', 18)

export const apps = [multiversxApp]
export const tokens = [usdc, mex]

/** The device believes where a token's point stands only when it is signed. */
export const describe: DescribeAssets = (collection, { id, output = '' }) => {
  const token = tokens.find(one => one.id === id)
  if (collection !== 'tokens' || !token || !output.includes('descriptor')) return []
  const { ticker, units, tokenIdentifier } = token
  const fields = { ticker, decimals: units[0].magnitude }
  const signed = describeTokenFields(fields, tokenIdentifier, gasRules.erd_chain_id)
  return [{ id, ticker, descriptor: signData(signed) }]
}

const accountAt = (index: number) => addressAt(splitDerivationPath(`44'/508'/${index}'/0'/0'`))

/** The device's first account. */
export const owner = accountAt(0)
/** Its second one, for which a guardian has to sign, too. */
export const guardedOwner = accountAt(1)
export const friend = accountAt(99)

const contracts = providers.map(({ contract }) => contract)
const bank = toAddress(hexToBytes(hashOf('multiversx bank')))
export const chain = createMultiversxChain(bank, contracts)
for (const amount of [60n, 25n, 2n]) chain.pay(owner, amount * EGLD)
chain.pay(owner, 320_000_000n, usdc.tokenIdentifier)
chain.pay(owner, 1_500n * EGLD, mex.tokenIdentifier)
chain.pay(guardedOwner, 4n * EGLD)
chain.close()

const api = createApiService(chain, {
  providers: contracts,
  decimals: new Map(
    tokens.map(({ tokenIdentifier, units }) => [tokenIdentifier, units[0].magnitude]),
  ),
  guarded: new Set([guardedOwner]),
})
const delegationApi = jsonService('multiversx-delegation', { '/providers': () => providers })
export const services = [api, delegationApi]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_multiversx: {
      apiEndpoint: addressOf(api.name),
      delegationApiEndpoint: addressOf(delegationApi.name),
      preferredValidator: contracts[0],
    },
  },
})

export const road: SandboxRoad = { currencyId: 'multiversx', recipient: friend, amount: '1.5' }
