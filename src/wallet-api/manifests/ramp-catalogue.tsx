import { createContext, type ReactNode, useContext, useMemo } from 'react'
import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { type PolledValue, usePolledValue } from './polled-value.ts'

export type RampSide = 'onRamp' | 'offRamp'
/** By provider, the ids of the currencies that can be bought (`onRamp`) and sold (`offRamp`). */
export type RampCatalog = Record<RampSide, Record<string, string[]>>

/** A provider whose currencies cannot be read has none. */
const sideSchema = z.record(z.string(), z.array(z.string()).catch([]))
const boughtSchema = z.object({ onRamp: sideSchema.default({}) })

const mockCatalog: RampCatalog = {
  onRamp: { mock: ['bitcoin', 'ethereum'] },
  offRamp: { mock: ['bitcoin'] },
}

/** One side that cannot be read is empty. */
export async function fetchRampCatalog(): Promise<RampCatalog> {
  if (getEnv('MOCK')) return mockCatalog
  const [bought, sold] = await Promise.allSettled([
    readCurrencies(getEnv('BUY_API_BASE'), boughtSchema),
    readCurrencies(getEnv('SELL_API_BASE'), sideSchema),
  ])
  if (bought.status === 'rejected' && sold.status === 'rejected') {
    throw new Error('Failed to fetch ramp catalog from both buy and sell APIs')
  }
  return {
    onRamp: bought.status === 'fulfilled' ? bought.value.onRamp : {},
    offRamp: sold.status === 'fulfilled' ? sold.value : {},
  }
}

async function readCurrencies<T>(base: string, schema: z.ZodType<T>): Promise<T> {
  if (!base) throw new Error('no service is set')
  const { data } = await network({
    url: `${base}/provider/currencies`,
    params: { currency: 'crypto' },
    headers: { 'x-relay-origin': getEnv('RAMP_ORIGIN') },
  })
  return schema.parse(data)
}

let latest: RampCatalog | undefined

const readLatest = async (): Promise<RampCatalog> => {
  latest = await fetchRampCatalog()
  return latest
}

/** For code that is no hook: what the last answer said. */
export const isInRampCatalog = (currencyId: string, side: RampSide): boolean =>
  Object.values(latest?.[side] ?? {}).some(ids => ids.includes(currencyId))

type Ramp = { state: PolledValue<RampCatalog>; updateCatalog(): Promise<void> }

const RampCatalogContext = createContext<Ramp>({
  state: { isLoading: false, value: undefined, error: undefined },
  async updateCatalog() {},
})

type Props = {
  children: ReactNode
  /** Milliseconds. */
  updateFrequency: number
}

export function RampCatalogProvider({ children, updateFrequency }: Props) {
  const [state, updateCatalog] = usePolledValue(readLatest, updateFrequency)
  const value = useMemo(() => ({ state, updateCatalog }), [state, updateCatalog])
  return <RampCatalogContext value={value}>{children}</RampCatalogContext>
}

/** What can be bought and sold. Nothing is known before the catalogue is there. */
export function useRampCatalogCurrencies() {
  const { value } = useContext(RampCatalogContext).state
  return useMemo(() => {
    const getSupportedCryptoCurrencyIds = (side: RampSide): string[] | null => {
      const ids = [...new Set(Object.values(value?.[side] ?? {}).flat())]
      return value && Object.keys(value[side]).length > 0 ? ids : null
    }
    return {
      getSupportedCryptoCurrencyIds,
      isCurrencyAvailable: (currencyId: string, side: RampSide): boolean =>
        getSupportedCryptoCurrencyIds(side)?.includes(currencyId) ?? false,
    }
  }, [value])
}
