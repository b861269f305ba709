import { createApi, fakeBaseQuery } from '@reduxjs/toolkit/query/react'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { isHttpError, isTimeout } from '#core/network/network-errors.ts'
import {
  cryptoAssetsHeaders,
  cryptoAssetsPaths,
  readCryptoAssets,
} from './crypto-assets-service.ts'
import { tokenRecordFields, tokenRecordSchema, toTokenCurrency } from './token-record.ts'

export type TokensApiError = {
  /** The HTTP status, or what kept an answer from arriving. */
  status: number | 'FETCH_ERROR' | 'TIMEOUT_ERROR' | 'NOT_CONFIGURED' | 'CUSTOM_ERROR'
  error: string
}

export type TokensQuery = {
  networkFamily: string
  pageSize?: number
  /** Further fields to ask for. */
  output?: readonly string[]
  limit?: number
  ref?: string
}

export type TokensPage = { tokens: TokenCurrency[]; pagination: { nextCursor?: string } }

type TokenAddress = { contract_address: string; network: string; token_identifier?: string }

const TIMEOUT = 30_000

export const calApi = createApi({
  reducerPath: 'cryptoAssetsApi',
  baseQuery: fakeBaseQuery<TokensApiError>(),
  endpoints: build => ({
    findTokenById: build.query<TokenCurrency | null, { id: string }>({
      queryFn: ({ id }, { signal }) => settle(() => findToken({ id }, signal)),
    }),

    findTokenByAddressInCurrency: build.query<TokenCurrency | null, TokenAddress>({
      queryFn: (address, { signal }) => settle(() => findToken(address, signal)),
    }),

    /** Changes with the list of the network's tokens. */
    getTokenListHash: build.query<string, string>({
      queryFn: (network, { signal }) => settle(() => readListHash(network, signal)),
    }),

    getTokensData: build.infiniteQuery<TokensPage, TokensQuery, string | undefined>({
      infiniteQueryOptions: {
        initialPageParam: undefined,
        getNextPageParam: page => page.pagination.nextCursor,
      },
      queryFn: ({ queryArg, pageParam }, { signal }) =>
        settle(() => readPage(queryArg, pageParam, signal)),
    }),
  }),
})

async function findToken(
  query: { id: string } | TokenAddress,
  signal: AbortSignal,
): Promise<TokenCurrency | null> {
  const { records } = await readTokens({ ...query, output: tokenRecordFields }, signal)
  return records[0] ? toTokenCurrency(records[0]) : null
}

async function readPage(
  { networkFamily, pageSize = 1000, limit = pageSize, output = [], ref }: TokensQuery,
  cursor: string | undefined,
  signal: AbortSignal,
): Promise<TokensPage> {
  const fields = [...new Set([...tokenRecordFields, ...output])]
  const { records, headers } = await readTokens(
    { network_family: networkFamily, limit, cursor, output: fields, ref },
    signal,
  )
  const nextCursor = headers.get(cryptoAssetsHeaders.nextCursor) || undefined
  return { tokens: records.map(toTokenCurrency), pagination: { nextCursor } }
}

async function readListHash(network: string, signal: AbortSignal): Promise<string> {
  const query = { network, limit: 1, output: tokenRecordFields }
  const hash = (await readTokens(query, signal)).headers.get(cryptoAssetsHeaders.listHash)
  if (!hash) throw new Error(`the token list of ${network} came without its hash`)
  return hash
}

function readTokens(query: Parameters<typeof readCryptoAssets>[2], signal: AbortSignal) {
  return readCryptoAssets(cryptoAssetsPaths.tokens, tokenRecordSchema, query, {
    signal,
    timeout: TIMEOUT,
  })
}

async function settle<T>(read: () => Promise<T>): Promise<{ data: T } | { error: TokensApiError }> {
  try {
    return { data: await read() }
  } catch (error) {
    return { error: describeError(error) }
  }
}

function describeError(thrown: unknown): TokensApiError {
  if (isTimeout(thrown)) {
    return { status: 'TIMEOUT_ERROR', error: `Timed out after ${TIMEOUT} ms` }
  }
  const { message } = toError(thrown)
  if (!isHttpError(thrown)) {
    const isMissing = isErrorNamed(thrown, 'ServiceNotConfigured')
    return { status: isMissing ? 'NOT_CONFIGURED' : 'CUSTOM_ERROR', error: message }
  }
  return { status: thrown.status ?? 'FETCH_ERROR', error: message }
}
