// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { resolveStakeProgramsForVersion } from '#renderer/shell/stake-programs/stake-programs.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { setShareAnalytics } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { connectAnalyticsService } from './analytics-service.ts'
import { getBalancesByNetwork } from './balances-by-network.ts'
import { AnalyticsFlowLocation } from './flow-locations.ts'
import { refreshAnalyticsIdentity, startAnalytics } from './start-analytics.ts'
import { useTrackAddAccountDeviceErrors } from './use-track-device-errors.ts'

beforeEach(() => void startFakeMainProcess())

it('reaches the service only while the user agrees, mandatory events included', async () => {
  const store = createStore()
  const service = { identify: vi.fn(), track: vi.fn() }
  const connect = vi.fn(async () => service)
  await startAnalytics(store, connect)
  await track('before')
  await track('before', {}, { mandatory: true })
  expect(connect).not.toHaveBeenCalled()

  store.dispatch(setShareAnalytics(true))
  const page = getAccountUrl('js:2:ethereum:0x52:')
  await track('during', { note: 'hello', pages: [{ page }] })
  const { userId } = service.identify.mock.calls[0]?.[1] ?? {}
  expect(service.identify).toHaveBeenCalledWith(
    userId,
    expect.objectContaining({ platform: 'desktop' }),
  )
  expect(service.track).toHaveBeenCalledWith(
    'during',
    expect.objectContaining({ note: 'hello', pages: [{ page: '/account/[id]' }] }),
  )

  await refreshAnalyticsIdentity()
  expect(service.identify).toHaveBeenCalledTimes(2)

  store.dispatch(setShareAnalytics(false))
  await track('after', {}, { mandatory: true })
  expect(service.track).toHaveBeenCalledOnce()
})

it('sends nothing again once the user no longer agrees', async () => {
  setEnv('ANALYTICS_API_URL', 'https://analytics.test/v1')
  setEnv('ANALYTICS_WRITE_KEY', 'key')
  const request = vi.fn(async () => new Response(null, { status: 503 }))
  vi.stubGlobal('fetch', request)
  let isAllowed = true
  const service = await connectAnalyticsService(() => isAllowed)
  await service?.track('during', {})
  isAllowed = false
  await new Promise(resolve => setTimeout(resolve, 800)) // the first retry comes after 600 at most
  expect(request).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})

it('reports the last device after it was unplugged, and a refusal only of what was asked', async () => {
  const sent = vi.fn()
  setAnalyticsClient({ track: (name, { deviceType }) => sent(name, deviceType), log: () => {} })
  setAnalyticsEnabledGetter(() => true)
  const device: Device = { deviceId: '1', modelId: 'pelloB', wired: true }
  const refusal = Object.assign(new Error(), { name: 'UserRefusedOnDevice' })
  const shared = { location: AnalyticsFlowLocation.addAccountModal, isTrackingEnabled: true }
  type Props = Parameters<typeof useTrackAddAccountDeviceErrors>[0]
  const steps: Props[] = [
    { ...shared, device, error: refusal },
    { ...shared, device, requestOpenApp: 'Bitcoin' },
    { ...shared, device, error: refusal },
    { ...shared, device: null, userMustConnectDevice: true },
  ]
  const { rerender } = renderHook(useTrackAddAccountDeviceErrors, {
    initialProps: steps[0] as Props,
  })
  for (const step of steps.slice(1)) rerender(step)
  await vi.waitFor(() =>
    expect(sent.mock.calls).toEqual([
      ['Open app denied', 'pelloB'],
      ['Device connection lost', 'pelloB'],
    ]),
  )
})

it('lists what is held on each network, without empty accounts', () => {
  const parent = makeTestAccount('0x1', { balance: new BigNumber(1) })
  const token = { ...makeTestTokenAccount(parent), balance: new BigNumber(5) }
  const empty = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
  const balances = getBalancesByNetwork([{ ...parent, subAccounts: [token] }, empty])
  expect(Object.keys(balances)).toEqual(['ETH:Ethereum', `${token.token.ticker}:Ethereum`])
})

it('offers the staking partners of the running version', () => {
  const partner = (platform: string) => ({ platform })
  const flag = {
    enabled: true,
    params: {
      list: ['near'],
      redirects: { ethereum: partner('old'), bitcoin: partner('btc') },
      versions: [
        { desktop_version: '>=5.0.0', redirects: { ethereum: partner('next') } },
        { desktop_version: '>=4.2.0', redirects: { ethereum: partner('new') } },
      ],
    },
  }
  const offered = (version: string) =>
    resolveStakeProgramsForVersion(flag, version).params.redirects.ethereum?.platform
  expect(['4.1.0', '4.26.0-next.1', '5.0.0'].map(offered)).toEqual(['old', 'new', 'new'])
})
