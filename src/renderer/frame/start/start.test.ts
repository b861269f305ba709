// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { formatPercent } from '#core/display/number-text.ts'
import { setEnv } from '#core/env/env.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { PersistedIdentities } from '#core/identities/identities.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setLanguage } from '#renderer/shell/store/settings/settings.slice.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { applyCardSessionBootstrap } from './apply-card-session.ts'
import { followLanguage } from './follow-language.ts'
import { initIdentities } from './identities.ts'
import { keepPageAtErrors } from './page-errors.ts'

const NIL = '00000000-0000-0000-0000-000000000000'

beforeEach(() => localStorage.clear())

it.each<[string, { identities?: PersistedIdentities; user?: object; local?: string }, string[]]>([
  [
    'what is stored',
    { identities: { userId: 'u1', datadogId: 'd1' }, user: { id: 'u2', datadogId: 'd2' } },
    ['u1', 'd1'],
  ],
  [
    'an older id only in place of an unusable one',
    { identities: { userId: ' ', datadogId: 'd1' }, user: { id: 'u2', datadogId: 'd2' } },
    ['u2', 'd1'],
  ],
  ['the oldest place last', { user: { id: NIL }, local: 'u3' }, ['u3']],
])(
  'the installation keeps its identity: %s',
  async (_name, { local, ...app }, [userId, datadogId]) => {
    const { data } = startFakeMainProcess()
    data.app = app
    if (local) localStorage.setItem('userId', local)
    const store = createStore()
    expect(await initIdentities(store)).toBe(false)
    const { identities } = store.getState()
    expect(identities.userId.exportForPersistence()).toBe(userId)
    if (datadogId) expect(identities.datadogId.exportForPersistence()).toBe(datadogId)
  },
)

it('a new installation gets an identity of its own', async () => {
  startFakeMainProcess()
  const store = createStore()
  expect(await initIdentities(store)).toBe(true)
  expect(store.getState().identities.userId.exportForPersistence()).toMatch(/^[0-9a-f-]{36}$/)
})

it('the page is in the language of its texts, numbers in that of the user', async () => {
  startFakeMainProcess()
  const store = createStore()
  store.dispatch(setLanguage('de'))
  await followLanguage(store)
  expect(document.documentElement.lang).toBe('en')
  expect(formatPercent(-4.5, localeSelector(store.getState()))).toBe('-4,50\u00a0%')
  const least = () => writeAssetAmount({ unit: { name: '', code: 'ICP', magnitude: 3 } }, 12_345n)
  expect(least()).toBe('12,345\u00a0ICP')
  store.dispatch(setLanguage('en'))
  await vi.waitFor(() => expect(least()).toBe('12.345\u00a0ICP'))
  expect(formatPercent(12, 'en', 0)).toBe('12%')
})

it.each([
  ['secret', 'value is not valid JSON'],
  ['null', 'expected a JSON object'],
  ['{"accessToken":"secret","refreshToken":7}', '"refreshToken" is missing or wrong'],
])('what is wrong with a card session is told, and never the session: %s', async (text, reason) => {
  setEnv('PLAYWRIGHT_RUN', true)
  startFakeMainProcess({ 'card-session:take-bootstrap': () => text })
  const error = vi.spyOn(appLogger, 'error').mockReturnValueOnce()
  await applyCardSessionBootstrap(createStore())
  expect(error).toHaveBeenCalledWith(`CARD_SESSION_BOOTSTRAP could not be applied: ${reason}`)
})

it('an uncaught error is only told once the wallet is drawn', () => {
  document.body.innerHTML = '<main>Wallet</main>'
  const tell = vi.fn()
  const stop = keepPageAtErrors(tell)
  const error = new Error('in the handler of a click')
  dispatchEvent(new ErrorEvent('error', { error }))
  expect(tell.mock.calls).toEqual([[error]])
  expect(document.querySelector('main')).not.toBeNull()
  stop()
})

it('an uncaught error replaces the page by its text, a notice of the browser does not', () => {
  document.body.innerHTML = '<main>Wallet</main>'
  dispatchEvent(new ErrorEvent('error', { message: 'ResizeObserver loop limit exceeded' }))
  expect(document.querySelector('main')).not.toBeNull()
  dispatchEvent(new ErrorEvent('error', { error: new Error('<img src=x>') }))
  expect(document.body.textContent).toContain('Taliso Wallet crashed')
  expect(document.body.textContent).toContain('<img src=x>')
  expect(document.querySelector('img')).toBeNull()
})
