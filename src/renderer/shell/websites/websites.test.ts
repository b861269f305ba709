// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { setEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { assertOsSupported, getOsSupport } from '#renderer/shell/bridge/os-support.ts'
import {
  acceptTermsVersion,
  isAcceptedTermsVersionCurrent,
} from '#renderer/shell/dialogs/terms-version.ts'
import { saveMemoryLogs } from '#renderer/shell/monitoring/memory-logs.ts'
import { findAccountByRouteId, getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { openURL } from './open-url.ts'
import { getPageUrl } from './page-urls.ts'

afterEach(() => vi.restoreAllMocks())

it('opens only safe addresses, and reports no more of a sensitive one than its site', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const opened = vi.fn()
  startFakeMainProcess({ 'shell:open-external': opened })
  const track = vi.fn()
  setAnalyticsClient({ track, log: vi.fn() })
  setAnalyticsEnabledGetter(() => true)

  openURL('javascript:alert(1)')
  openURL('https://example.org/a?b=c')
  openURL('https://example.org/secret', 'Explorer', {}, { sensitive: true })
  openURL('mailto:help@example.org', '')
  await vi.waitFor(() => expect(track).toHaveBeenCalledTimes(2))

  expect(warn).toHaveBeenCalledWith('Blocked potentially unsafe URL: javascript:alert(1)')
  expect(opened.mock.calls.flat()).toEqual([
    'https://example.org/a?b=c',
    'https://example.org/secret',
    'mailto:help@example.org',
  ])
  expect(track.mock.calls.map(([name, { url }]) => [name, url])).toEqual([
    ['OpenURL', 'https://example.org/a?b=c'],
    ['Explorer', 'https://example.org'],
  ])
})

it('finds accounts by the ids that routes carry', () => {
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  expect(getAccountUrl(account.id)).toMatch(/^\/account\/[0-9a-f-]{36}$/)
  expect(getAccountUrl(token.id, account.id)).toMatch(
    new RegExp(`^${getAccountUrl(account.id)}/[0-9a-f-]{36}$`),
  )
  expect(() => getAccountUrl('nonsense')).toThrow()

  const decoded = decodeURIComponent(token.id)
    .replace('~!dash!~', '-')
    .replace('~!underscore!~', '_')
  expect(decoded).not.toBe(token.id)
  expect(findAccountByRouteId([account, token], decoded)).toBe(token)
})

it.each([
  ['Windows_NT@6.1.7601', false],
  ['Windows_NT@10.0.19045', true],
  ['Darwin@17.7.0', false],
  ['Linux@2.6.0', true],
])('on %s, the wallet runs: %s', (system, isSupported) => {
  setEnv('MOCK_OS_VERSION', system)
  expect(getOsSupport().supported).toBe(isSupported)
  if (!isSupported) expect(assertOsSupported).toThrow('Your Operating System version')
  setEnv('MOCK_OS_VERSION', '')
})

it('asks again for terms that were accepted before the last change, or unreadably', () => {
  expect(isAcceptedTermsVersionCurrent()).toBe(false)
  for (const earlier of ['2021-12-01', 'yes']) {
    localStorage.setItem('acceptedTermsVersion', earlier)
    expect(isAcceptedTermsVersionCurrent()).toBe(false)
  }
  acceptTermsVersion()
  expect(isAcceptedTermsVersionCurrent()).toBe(true)
})

it('writes readable logs, and says when they could not be saved', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const save = vi.fn((_request: unknown, _logs: string) => 'failed')
  startFakeMainProcess({ 'save-logs': save })
  appLogger.log('sent', { apdu: Uint8Array.of(0xe0, 0x01) })
  await saveMemoryLogs({ options: {} })
  expect(JSON.parse(save.mock.calls[0]?.[1] ?? '').at(-1).data.apdu).toEqual({
    hex: '0xe001',
    readableHex: 'e0 01',
    value: '224,1',
  })
  expect(warn).toHaveBeenCalledWith('Failed to save logs: the file could not be written')
})

it('knows a page only when a setting gives it', () => {
  setEnv('PAGE_URLS', { faq: 'https://example.org/faq' })
  expect([getPageUrl('faq'), getPageUrl('toString')]).toEqual([
    'https://example.org/faq',
    undefined,
  ])
})
