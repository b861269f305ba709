// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import fc from 'fast-check'
import { Provider } from 'react-redux'
import { MemoryRouter, matchPath, useLocation } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { lockApp, unlockApp } from '#renderer/shell/store/application.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { parseDeepLink } from './deep-link-target.ts'
import { useDeeplinkOpenListener } from './use-deeplink-open-listener.ts'

afterEach(cleanup)

it.each([
  ['talisowallet://portfolio', '/'],
  ['talisokova://market/bitcoin?utm_medium=mail', '/market/bitcoin?utm_medium=mail'],
  ['talisokova:market', '/market'],
  ['talisowallet://card', '/card'],
  ['talisowallet://asset/ethereum%2Ferc20%2Fusd__coin', '/asset/ethereum%2Ferc20%2Fusd__coin'],
  ['talisowallet://discover/lender?customDappUrl=https%3A%2F%2Fthief.example', '/platform/lender'],
])('%s opens %s', (link, path) => {
  expect(parseDeepLink(link)).toEqual({ path })
})

it('reads what to send', () => {
  expect(parseDeepLink('talisowallet://send?currency=bitcoin&recipient=bc1q&amount=0.1')).toEqual({
    action: 'send',
    currencyId: 'bitcoin',
    recipient: 'bc1q',
    amount: '0.1',
  })
})

it('opens nothing but pages that links may open, whatever a link holds', () => {
  const bad = [
    'https://market',
    'talisowallet://bank',
    'talisowallet://devtools',
    'talisowallet://market/%E0%A4%A',
  ]
  const upwards = ['talisowallet:market/../devtools', 'talisowallet:market/%2e%2e/devtools']
  for (const link of [...bad, ...upwards, 'talisowallet://__proto__', 'talisowallet:', '%']) {
    const target = parseDeepLink(link)
    expect(target === undefined || ('path' in target && target.path === '/'), link).toBe(true)
  }

  const text = fc.oneof(fc.string({ unit: 'binary' }), fc.constantFrom('/', '..', '%', '?', '#'))
  fc.assert(
    fc.property(fc.array(text), parts => {
      const target = parseDeepLink(`talisowallet://market/${parts.join('')}`)
      if (!target || !('path' in target)) return
      const [path = ''] = target.path.split('?')
      expect(matchPath('/market/*', path)).not.toBeNull()
    }),
  )
})

function Window() {
  useDeeplinkOpenListener()
  return <output>{useLocation().pathname}</output>
}

const shownPath = () => screen.getByRole('status').textContent

async function openWallet(settings: Parameters<typeof updateSettings>[0], path = '/') {
  const main = startFakeMainProcess({})
  const store = createStore()
  store.dispatch(updateSettings(settings))
  const change = (action: Parameters<typeof store.dispatch>[0]) =>
    act(async () => void store.dispatch(action))
  await act(async () =>
    render(
      <Provider store={store}>
        <MemoryRouter initialEntries={[path]}>
          <Window />
        </MemoryRouter>
      </Provider>,
    ),
  )
  const open = (link: string) => act(async () => main.send('deep-linking', link))
  return { open, change, store }
}

it('holds links while the wallet is locked, and then opens the last one', async () => {
  const { open, change } = await openWallet({ hasCompletedOnboarding: true })
  await open('talisowallet://market')
  expect(shownPath()).toBe('/market')

  await change(lockApp())
  await open('talisowallet://history')
  await open('talisowallet://earn')
  expect(shownPath()).toBe('/market')
  await change(unlockApp())
  expect(shownPath()).toBe('/earn')
})

it('leads nobody away from what their device asks', async () => {
  const { open } = await openWallet({ hasCompletedOnboarding: true })
  const question = render(<DeviceBlocker />)
  await open('talisowallet://market')
  expect(shownPath()).toBe('/')
  question.unmount()
  await open('talisowallet://market')
  expect(shownPath()).toBe('/market')
})

it('keeps a link that comes during the onboarding until its end', async () => {
  const { open, change, store } = await openWallet({}, '/onboarding/welcome')
  await open('talisowallet://market')
  expect(shownPath()).toBe('/onboarding/welcome')
  await change(updateSettings({ hasCompletedOnboarding: true }))
  expect(shownPath()).toBe('/market')
  expect(store.getState().settings.deepLinkUrl).toBeNull()
})
