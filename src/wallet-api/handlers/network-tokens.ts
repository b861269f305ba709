import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'

// biome-ignore lint/suspicious/noExplicitAny: any store that holds the tokens' cache
export type TokensDispatch = ThunkDispatch<any, any, UnknownAction>

const PAGE_SIZE = 1000

/** Every token of the networks of one family, page after page. */
export async function fetchTokensOfFamily(
  dispatch: TokensDispatch,
  networkFamily: string,
): Promise<TokenCurrency[]> {
  const query = { networkFamily, pageSize: PAGE_SIZE }
  const { initiate } = calApi.endpoints.getTokensData
  let request = dispatch(initiate(query))
  const requests = [request]
  try {
    let answer = await request
    while (!answer.error && answer.hasNextPage) {
      request = dispatch(initiate(query, { direction: 'forward' }))
      requests.push(request)
      answer = await request
    }
    if (answer.error) throw new Error('the tokens cannot be read', { cause: answer.error })
    return answer.data?.pages.flatMap(({ tokens }) => tokens) ?? []
  } finally {
    for (const { unsubscribe } of requests) unsubscribe()
  }
}
