import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react'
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
  const [bought, sold] = await Promise.allSettled([readBought(), readSold()])
  if (bought.status === 'rejected' && sold.status === 'rejected') {
    throw new Error('Failed to fetch ramp catalog from both buy and sell APIs')
  }
  return {
    onRamp: bought.status === 'fulfilled' ? bought.value : {},
    offRamp: sold.status === 'fulfilled' ? sold.value : {},
  }
}

async function readBought() {
  if (getEnv('MOCK')) return mockCatalog.onRamp
  return (await readCurrencies(getEnv('BUY_API_BASE'), boughtSchema)).onRamp
}

async function readSold() {
  if (getEnv('MOCK')) return mockCatalog.offRamp
  return readCurrencies(getEnv('SELL_API_BASE'), sideSchema)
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
  // Each by itself: while one service is away, what it told before stays, and it is asked again soon.
  const [bought, updateBought] = usePolledValue(readBought, updateFrequency)
  const [sold, updateSold] = usePolledValue(readSold, updateFrequency)
  const value = useMemo(() => joinSides(bought.value, sold.value), [bought.value, sold.value])
  useEffect(() => {
    latest = value
  }, [value])
  const ramp: Ramp = {
    state: {
      isLoading: bought.isLoading || sold.isLoading,
      value,
      error: bought.error && sold.error,
    },
    async updateCatalog() {
      await Promise.all([updateBought(), updateSold()])
    },
  }
  return <RampCatalogContext value={ramp}>{children}</RampCatalogContext>
}

function joinSides(
  onRamp: RampCatalog['onRamp'] | undefined,
  offRamp: RampCatalog['offRamp'] | undefined,
): RampCatalog | undefined {
  return onRamp || offRamp ? { onRamp: onRamp ?? {}, offRamp: offRamp ?? {} } : undefined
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
