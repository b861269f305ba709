import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import { network } from '#core/network/network.ts'

/** Milliseconds. */
const LIFETIME = 30_000

const spotPriceCache = new Map<string, { price: number; readAt: number }>()

type Request = {
  currencyIds: readonly unknown[]
  /** Its ticker. */
  counterValue: string
}

/** By currency id. One whose price is not known is missing. */
export async function getSpotPrices(request: Request): Promise<Record<string, number>> {
  const ids = new Set(request.currencyIds.filter(id => typeof id === 'string' && id !== ''))
  const base = getEnv('TALISO_COUNTERVALUES_API')
  const to = request.counterValue.toLowerCase()
  const nameEntry = (id: unknown) => [base, to, id].join('\n')

  const now = Date.now()
  const known = new Map<string, number>()
  const missing: string[] = []
  for (const id of ids as Set<string>) {
    const entry = spotPriceCache.get(nameEntry(id))
    // It is from the future where the clock was set back.
    if (entry && Math.abs(now - entry.readAt) < LIFETIME) known.set(id, entry.price)
    else missing.push(id)
  }
  if (missing.length > 0) {
    for (const [id, price] of await fetchPrices(base, to, missing)) {
      known.set(id, price)
      spotPriceCache.set(nameEntry(id), { price, readAt: Date.now() })
    }
  }
  return Object.fromEntries(known)
}

async function fetchPrices(base: string, to: string, ids: string[]): Promise<[string, number][]> {
  try {
    const params = { to, froms: ids.join(',') }
    const { data } = await network({ url: `${base}/v3/spot/simple`, params })
    return Object.entries(data ?? {}).filter(
      (entry): entry is [string, number] => typeof entry[1] === 'number',
    )
  } catch (error) {
    log('wallet-api', 'spot prices cannot be read', { error: String(error) })
    return []
  }
}
