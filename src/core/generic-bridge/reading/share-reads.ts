import { shareCalls } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

/** One sync asks for the same thing in several places at once. */
export const shareReads = <Result>(
  read: (context: CoinApiContext, address: string) => Promise<Result>,
) => shareCalls(read, ({ currencyId }, address) => `${currencyId} ${address}`)
