// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { setEnv } from '#core/env/env.ts'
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

it('knows a page only when a setting gives it', () => {
  setEnv('PAGE_URLS', { faq: 'https://example.org/faq' })
  expect([getPageUrl('faq'), getPageUrl('toString')]).toEqual([
    'https://example.org/faq',
    undefined,
  ])
})
