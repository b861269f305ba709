import { configureStore } from '@reduxjs/toolkit'
import { lastValueFrom, type Observable, toArray } from 'rxjs'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { z } from 'zod'
import {
  countervaluesPaths,
  historicalRatesSchema,
  spotPricesSchema,
  supportedListSchema,
} from '#core/countervalues/countervalues-protocol.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { setEnvValue } from '#core/env/env.ts'
import {
  assetsDataPath,
  assetsDataSchema,
  chartSchema,
  counterCurrenciesSchema,
  marketListSchema,
  marketPaths,
  priceSourcePaths,
  wholeMarketSchema,
} from '#core/market/market-protocol.ts'
import { ManagerApiClient } from '#device/manager/manager-api.ts'
import type { ChannelTaskInput, ChannelTaskName } from '#device/manager/manager-protocol.ts'
import { runOnSecureChannel } from '#device/manager/secure-channel.ts'
import { type Sandbox, startSandbox } from './sandbox.ts'

const deviceInfo = { targetId: 0x32000001, version: '2.2.0' }
let sandbox: Sandbox

beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  sandbox = await startSandbox()
  for (const [name, value] of Object.entries(sandbox.settings)) setEnvValue(name, value)
})
afterAll(() => sandbox.stop())

describe('the manager service and the device', () => {
  const run = <Name extends ChannelTaskName>(task: Name, input: ChannelTaskInput<Name>) =>
    runOnSecureChannel({ task, input, device: deviceInfo, transport: sandbox.device })
  const answer = (answer: 'approve' | 'refuse') =>
    sandbox.device.configure({ answers: { answer, after: 0 } })
  const listed = async () => {
    const event = await lastValueFrom(run('list-apps', {}))
    return event.type === 'result' ? event.result.apps.map(({ name }) => name) : []
  }
  const eventsOf = async (events: Observable<{ type: string }>) => [
    ...new Set((await lastValueFrom(events.pipe(toArray()))).map(({ type }) => type)),
  ]

  it('asks once for permission, and tells a genuine device from a copy', async () => {
    answer('refuse')
    await expect(lastValueFrom(run('genuine-check', {}))).rejects.toThrow('UserRefusedAllowManager')
    answer('approve')
    expect(await eventsOf(run('genuine-check', {}))).toEqual([
      'progress',
      'device-permission-requested',
      'device-permission-granted',
      'result',
    ])
    sandbox.device.configure({ genuine: false })
    await expect(lastValueFrom(run('genuine-check', {}))).rejects.toMatchObject({
      name: 'CounterfeitDevice',
    })
    sandbox.device.configure({ genuine: true })
  })

  it('removes and installs apps', async () => {
    expect(await listed()).toEqual(['Ethereum'])
    await lastValueFrom(run('uninstall-app', { app: 'Ethereum' }))
    expect(await listed()).toEqual([])
    await lastValueFrom(run('install-app', { app: 'Ethereum' }))
    expect(await listed()).toEqual(['Ethereum'])
    await expect(lastValueFrom(run('install-app', { app: 'Nothing' }))).rejects.toMatchObject({
      name: 'NoSuchAppOnProvider',
      appName: 'Nothing',
    })
  })

  it('leaves no half app when the device is unplugged', async () => {
    await lastValueFrom(run('uninstall-app', { app: 'Ethereum' }))
    const events = run('install-app', { app: 'Ethereum' })
    const installing = new Promise((_, reject) =>
      events.subscribe({
        next: event => {
          if (event.type === 'progress' && event.progress > 0.5) sandbox.device.unplug()
        },
        error: reject,
      }),
    )
    await expect(installing).rejects.toMatchObject({ name: 'UnpluggedError' })
    sandbox.device.plug()
    expect(await listed()).toEqual([])
  })

  it('updates the firmware through two restarts', async () => {
    sandbox.device.configure({ firmware: deviceInfo.version })
    const { update } = await new ManagerApiClient().getFirmware(deviceInfo)
    if (!update) throw new Error('no update')
    const isBack = (connection: number) =>
      expect.poll(() => sandbox.device.describe()).toMatchObject({ plugged: true, connection })
    const { connection } = sandbox.device.describe()

    await lastValueFrom(run('install-osu', { firmware: update.osu.name }))
    await isBack(connection + 1)
    await lastValueFrom(run('install-firmware', { firmware: update.final.name }))
    await isBack(connection + 2)

    sandbox.device.unlock() // it asks for the PIN after each start
    const reply = await sandbox.device.exchange(Uint8Array.of(0xb0, 1, 0, 0, 0))
    expect(new TextDecoder().decode(reply)).toContain(update.final.name)
    const after = { ...deviceInfo, version: update.final.name }
    expect((await new ManagerApiClient().getFirmware(after)).update).toBeNull()
  })
})

describe('the services around the core', () => {
  const ask = async <Shape extends z.ZodType>(setting: string, path: string, shape: Shape) => {
    const response = await fetch(sandbox.settings[setting] + path)
    return shape.parse(await response.json()) as z.infer<Shape>
  }

  it('gives a year of prices that ends near the present one', async () => {
    const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toISOString().slice(0, 10)
    const { dailyRates, spotPrices, supportedCryptos } = countervaluesPaths
    const history = await ask(
      'TALISO_COUNTERVALUES_API',
      `${dailyRates}?from=bitcoin&to=EUR&start=${day(365)}&end=${day(0)}`,
      historicalRatesSchema,
    )
    const spot = await ask(
      'TALISO_COUNTERVALUES_API',
      `${spotPrices}?to=EUR&froms=bitcoin,unheard-of`,
      spotPricesSchema,
    )
    const supported = await ask('TALISO_COUNTERVALUES_API', supportedCryptos, supportedListSchema)
    expect(supported.length).toBeGreaterThan(100)
    expect(Object.keys(history.rates)).toHaveLength(366)
    expect(Object.keys(spot)).toEqual(['bitcoin'])
    const drift = Number(spot.bitcoin) / Number(history.rates[day(0)])
    expect(Math.abs(drift - 1)).toBeLessThan(0.1)
  })

  it('finds tokens by their contract address', async () => {
    const source = calApi.endpoints.findTokenByAddressInCurrency
    const store = configureStore({
      reducer: { [calApi.reducerPath]: calApi.reducer },
      middleware: defaults => defaults().concat(calApi.middleware),
    })
    const address = '0xa0b86991c6218b36c1d19d4a2e9eb0ce3606eb48'
    const query = source.initiate({ contract_address: address, network: 'ethereum' })
    const { data } = await store.dispatch(query)
    expect(data).toMatchObject({ id: 'ethereum/erc20/usd__coin', ticker: 'USDC' })
    const hash = await store.dispatch(calApi.endpoints.getTokenListHash.initiate('ethereum'))
    expect(hash.data).toMatch(/^[0-9a-f]{64}$/)
  })

  it('answers market lists, charts and assets in the form that the core reads', async () => {
    const { markets } = marketPaths
    const page = await ask(
      'TALISO_COUNTERVALUES_API',
      `${markets}?to=usd&page=2&pageSize=20`,
      marketListSchema,
    )
    expect(page.map(({ marketCapRank }) => marketCapRank)).toEqual(
      Array.from({ length: 20 }, (_, index) => index + 21),
    )
    const chart = await ask(
      'COINGECKO_API_URL',
      `${priceSourcePaths.chart('usd-coin')}?vs_currency=usd&days=30`,
      chartSchema,
    )
    expect(chart.prices.at(-1)?.[1]).toBeCloseTo(1, 1)
    await ask('COINGECKO_API_URL', priceSourcePaths.counterCurrencies, counterCurrenciesSchema)
    await ask('COINGECKO_API_URL', priceSourcePaths.wholeMarket, wholeMarketSchema)

    const assets = await ask('CAL_SERVICE_URL', `${assetsDataPath}?search=usdc`, assetsDataSchema)
    expect(Object.keys(assets.cryptoOrTokenCurrencies)).toContain('ethereum/erc20/usd__coin')
  })
})
