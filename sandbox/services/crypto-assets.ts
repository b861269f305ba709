import type { z } from 'zod'
import {
  cryptoAssetsHeaders,
  cryptoAssetsPaths,
  type SignedData,
} from '#core/crypto-assets/crypto-assets-service.ts'
import type { tokenRecordSchema } from '#core/crypto-assets/token-record.ts'
import {
  findCryptoCurrencyById,
  getCryptoCurrencyById,
} from '#core/currencies/crypto-currencies.ts'
import { isTokenCurrency, type TokenCurrency } from '#core/currencies/currency.ts'
import type { DescribeAssets } from '../family.ts'
import type { Query } from '../service.ts'
import { describeCurrency } from './currency-descriptor.ts'
import { hashOf } from './hash.ts'
import { signData } from './signed-data.ts'

type TokenRecord = z.infer<typeof tokenRecordSchema> & { descriptor: SignedData }

/** Tokens, currencies and certificates with signatures that the sandbox's device takes as they are. */
export function cryptoAssetsRoutes(tokens: TokenCurrency[], describe: DescribeAssets) {
  return {
    [cryptoAssetsPaths.tokens]: (query: Query) => {
      const described = describe('tokens', query)
      if (described.length > 0) return described
      const asked = tokens.filter(token => isAskedFor(token, query))
      const start = Number(query.cursor ?? 0)
      const end = start + Number(query.limit ?? 1000)
      const headers = new Headers({
        [cryptoAssetsHeaders.listHash]: hashOf(asked.map(({ id }) => id).join()),
      })
      if (end < asked.length) headers.set(cryptoAssetsHeaders.nextCursor, String(end))
      return Response.json(asked.slice(start, end).map(describeToken), { headers })
    },
    [cryptoAssetsPaths.currencies]: ({ id = '' }: Query) => {
      const currency = findCryptoCurrencyById(id) ?? tokens.find(token => token.id === id)
      if (!currency) return []
      const { ticker, units } = currency
      const coin = isTokenCurrency(currency) ? undefined : currency
      return [
        {
          id,
          ticker,
          units,
          coin_type: coin?.coinType,
          chain_id: coin?.ethereumLikeInfo?.chainId ?? null,
          symbol: null,
          descriptor_exchange_app: signData(JSON.stringify(describeCurrency(currency))),
        },
      ]
    },
    [cryptoAssetsPaths.certificates]: ({ public_key_usage: usage = '' }: Query) => [
      { descriptor: signData(usage) },
    ],
    '/v1/:collection': (query: Query) => describe(query.collection ?? '', query),
  }
}

function isAskedFor(token: TokenCurrency, query: Query): boolean {
  const { id, contract_address: address, network, network_family: family } = query
  const { parentCurrencyId, contractAddress, tokenIdentifier } = token
  return (
    (!id || token.id === id) &&
    (!address || contractAddress.toLowerCase() === address.toLowerCase()) &&
    (!query.token_identifier || tokenIdentifier === query.token_identifier) &&
    (!network || parentCurrencyId === network) &&
    (!family || [parentCurrencyId, getCryptoCurrencyById(parentCurrencyId).family].includes(family))
  )
}

function describeToken(token: TokenCurrency): TokenRecord {
  const { id, name, ticker, units, contractAddress, tokenIdentifier, parentCurrencyId } = token
  return {
    id,
    name,
    ticker,
    units,
    network: parentCurrencyId,
    contract_address: contractAddress,
    token_identifier: tokenIdentifier,
    descriptor: signData(id),
  }
}
