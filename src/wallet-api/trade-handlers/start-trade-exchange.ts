import { z } from 'zod'
import {
  type ExchangeRequest,
  getExchangeParams,
  getExchangeParamsForSwap,
} from '#exchange/completion/exchange-params.ts'
import { accountsOfApp } from '../handlers/app-accounts.ts'
import { walletApiTracker, withReports } from '../handlers/tracker.ts'
import type { AppPage } from '../server/app-page.ts'
import type { StartedExchange, TradeHost } from './trade-host.ts'

const paramsSchema = z.object({
  exchangeType: z.enum(['SWAP', 'SELL', 'FUND']),
  provider: z.string().optional(),
  fromAccountId: z.string().nullish(),
  toAccountId: z.string().nullish(),
  tokenCurrency: z.string().nullish(),
  /** For analytics, as is the next. */
  isEmbedded: z.boolean().optional(),
  swapEntryPoint: z.string().optional(),
})

type Answer = { transactionId: string; device?: StartedExchange['device'] }

/** Lets the user begin an exchange on the device. */
export async function startTradeExchange(
  { manifest, getAccounts, startExchange }: TradeHost,
  page: AppPage,
  params: unknown,
): Promise<Answer> {
  if (!params) {
    walletApiTracker.startExchangeNoParams(manifest)
    return { transactionId: '' }
  }
  const { isEmbedded, swapEntryPoint, ...request } = paramsSchema.parse(params)
  const { provider, exchangeType } = request
  const isSwap = exchangeType === 'SWAP'
  const job = async () => {
    const accounts = accountsOfApp(manifest, getAccounts())
    const exchange = isSwap
      ? await getExchangeParamsForSwap(request as ExchangeRequest, accounts)
      : getExchangeParams(request as ExchangeRequest, accounts)
    const origin = isSwap ? { isEmbedded, swapEntryPoint } : {}
    const { nonce, device } = await page.askForDevice(startExchange, { ...exchange, origin })
    const { deviceId, modelId } = device
    return { transactionId: nonce, device: { deviceId, modelId } }
  }
  return withReports({ manifest, tracking: walletApiTracker }, 'startExchange', job, {
    provider,
    exchangeType,
    ...(isSwap && { isEmbeddedSwap: isEmbedded, swapEntryPoint }),
  })
}
