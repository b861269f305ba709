import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { emulatedModelId } from '#device/transports/emulator-protocol.ts'
import type { DescribeAssets } from '../../../family.ts'
import { failure, type JsonRoutes, type Query } from '../../../service.ts'
import { tokenMarkets } from '../../../services/price-table-tokens.ts'
import { signData } from '../../../services/signed-data.ts'
import { chainRows, tokens as layerTokens, unpricedTokens } from '../chain/chain-rows.ts'
import {
  type CallDescription,
  describeCall,
  describeToken,
  encodeRecord,
  type NameInfo,
  type NetworkInfo,
  stakingCalls,
  tokenCalls,
  wrappedCoinCalls,
} from '../descriptors.ts'
import { describePermit } from '../typed-descriptors.ts'

const tokens = [...tokenMarkets.map(({ token }) => token), ...layerTokens, ...unpricedTokens]

/** Collection, then the record that is asked for. */
const records: Record<string, (chainId: number, address: string) => object[]> = {
  'tokens descriptor': (chainId, address) =>
    findTokens(chainId, address).map(({ ticker, units }) => ({
      descriptor: describeToken({ chainId, address, ticker, decimals: units[0]?.magnitude ?? 0 }),
    })),

  'tokens descriptors_calldata': (chainId, address) =>
    findTokens(chainId, address).map(() => describeCalls(chainId, address, tokenCalls)),

  'dapps descriptors_calldata'(chainId, address) {
    const row = chainRows.find(one => one.chainId === chainId)
    if (row?.wrappedCoin.address.toLowerCase() === address)
      return [describeCalls(chainId, address, wrappedCoinCalls)]
    return row?.hasStaking && address === STAKING
      ? [describeCalls(chainId, address, stakingCalls)]
      : []
  },

  'dapps eip712_signatures': (chainId, address) =>
    findTokens(chainId, address).map(() => describePermit(chainId, address)),

  'networks id,descriptors,icons': chainId => findCurrencies(chainId).map(describeNetwork),
}

const STAKING = '0x0000000000000000000000000000000000001000'

export const describe: DescribeAssets = (collection, query) => {
  const address = (query.contract_address ?? query.contracts ?? '').toLowerCase()
  return records[`${collection} ${query.output}`]?.(Number(query.chain_id), address) ?? []
}

function findTokens(chainId: number, address: string): TokenCurrency[] {
  const networks = findCurrencies(chainId).map(({ id }) => id)
  return tokens.filter(
    ({ contractAddress, parentCurrencyId }) =>
      contractAddress.toLowerCase() === address && networks.includes(parentCurrencyId),
  )
}

/** The wallet knows more networks than the sandbox has chains. */
const findCurrencies = (chainId: number) =>
  listCryptoCurrencies().filter(({ ethereumLikeInfo }) => ethereumLikeInfo?.chainId === chainId)

function describeCalls(chainId: number, contract: string, calls: Record<string, CallDescription>) {
  const described = Object.entries(calls).map(([selector, call]) => [
    selector,
    describeCall({ chainId, contract, selector }, call),
  ])
  return { descriptors_calldata: { [contract]: Object.fromEntries(described) } }
}

function describeNetwork({ id, name, ticker, ethereumLikeInfo }: CryptoCurrency) {
  const info: NetworkInfo = { chainId: ethereumLikeInfo?.chainId ?? 0, name, ticker }
  const descriptor = {
    ...signData(encodeRecord(info)),
    descriptorType: 'network',
    descriptorVersion: 'v1',
  }
  const models = emulatedModelId.options.map(model => [model, descriptor])
  return { id, descriptors: Object.fromEntries(models), icons: {} }
}

/** Who has a name, on every chain. */
export const friend = { name: 'friend.eth', address: '0x000000000000000000000000000000000000dEaD' }

/** Signed names, by the older and the newer paths. */
export const metadata: JsonRoutes = {
  '/v1/names/ens/forward/:name': query => ({
    address: findFriend(query).address,
    payload: signName(query, 1),
  }),
  '/v1/names/ens/reverse/:address': query => ({
    domain: findFriend(query).name,
    payload: signName(query, 1),
  }),
  '/v2/names/ethereum/:chainId/forward/:name': query => ({
    signedDescriptor: { data: signName(query, Number(query.chainId)), signatures: {} },
    ...nameKey,
  }),
  '/v2/names/ethereum/:chainId/reverse/:address': query => ({
    signedDescriptor: signData(nameRecord(query, Number(query.chainId))),
    ...nameKey,
  }),
}

const nameKey = { keyId: 'domain_metadata_key', keyUsage: 'trusted_name' }

function findFriend({ name, address }: Query): typeof friend {
  const isAsked = name === friend.name || address?.toLowerCase() === friend.address.toLowerCase()
  if (!isAsked) throw failure(404, 'nobody of that name')
  return friend
}

function nameRecord(query: Query, chainId: number): Uint8Array {
  const { name, address } = findFriend(query)
  const { challenge = '' } = query
  const info: NameInfo = {
    chainId,
    address: address.toLowerCase(),
    name,
    challenge: challenge.replace(/^0x/, ''),
  }
  return encodeRecord(info)
}

/** With its signature behind it, as the device takes it. */
function signName(query: Query, chainId: number): string {
  const { data, signatures } = signData(nameRecord(query, chainId))
  return `${data}1540${signatures.prod}`
}
