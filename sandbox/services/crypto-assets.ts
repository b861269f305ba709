import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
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
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { secp256k1Key } from '../device/test-keys.ts'
import type { Query } from '../service.ts'
import { hashOf } from './hash.ts'

type TokenRecord = z.infer<typeof tokenRecordSchema> & { descriptor: SignedData }

/** Tokens, currencies and certificates with signatures that the sandbox's device takes as they are. */
export function cryptoAssetsRoutes(tokens: TokenCurrency[]) {
  return {
    [cryptoAssetsPaths.tokens]: (query: Query) => {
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
      const currency = findCryptoCurrencyById(id)
      if (!currency) return []
      const { ticker, units, coinType, ethereumLikeInfo } = currency
      return [
        {
          id,
          ticker,
          units,
          coin_type: coinType,
          chain_id: ethereumLikeInfo?.chainId ?? null,
          symbol: null,
          descriptor_exchange_app: sign(id),
        },
      ]
    },
    [cryptoAssetsPaths.certificates]: ({ public_key_usage: usage = '' }: Query) => [
      { descriptor: sign(usage) },
    ],
    [cryptoAssetsPaths.partners]: () => [],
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
    (!family || getCryptoCurrencyById(parentCurrencyId).family === family)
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
    descriptor: sign(id),
  }
}

function sign(text: string): SignedData {
  const data = utf8ToBytes(text)
  const signature = bytesToHex(secp256k1.sign(data, secp256k1Key([0]).privateKey))
  return { data: bytesToHex(data), signatures: { prod: signature, test: signature } }
}
