import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { getServiceUrl } from './networks.ts'

type Answer<Rows> = { data?: Rows; errors?: { message: string }[] }

/** What the chain's tables hold, which nodes cannot search. Addresses stand there in full. */
export async function askIndexer<Rows>(
  { currencyId }: Pick<CoinApiContext, 'currencyId'>,
  query: string,
  variables: object = {},
): Promise<Rows> {
  const { data: answer } = await network<Answer<Rows>>({
    method: 'POST',
    url: getServiceUrl(currencyId, 'indexer'),
    data: { query, variables },
    isQuestion: true,
  })
  if (!answer.data) throw new Error(answer.errors?.[0]?.message ?? 'The indexer gave no data')
  return answer.data
}
