import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Asset, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { askApi } from './ask-api.ts'

const PAGE_SIZE = 50

/** Without the amount of one that cannot be read. */
const held = z.array(
  z.object({ identifier: z.string(), balance: exactNumber.optional().catch(undefined) }),
)

export type HeldToken = z.infer<typeof held>[number]

export const listTokens = (context: CoinApiContext, address: string): Promise<HeldToken[]> =>
  readAllPages(async (from = '0') => {
    const path = `/accounts/${address}/tokens`
    const items = await askApi(context, held, path, { from, size: PAGE_SIZE })
    const next = String(Number(from) + PAGE_SIZE)
    return { items, ...(items.length === PAGE_SIZE && { next }) }
  })

const token = z.object({ decimals: z.number().nullish() })

export async function getTokenDecimals(
  context: CoinApiContext,
  { assetReference }: Asset,
): Promise<number | undefined> {
  return (await askApi(context, token, `/tokens/${assetReference}`)).decimals ?? undefined
}
