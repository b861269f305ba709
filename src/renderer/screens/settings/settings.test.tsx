// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { delay, HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { Provider } from 'react-redux'
import { useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getEnv, isEnvDefault, setEnv } from '#core/env/env.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { NetworkTroubleshootTable } from '#renderer/screens/settings/help/network-troubleshoot-table.tsx'
import { findLanguages } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { setDeveloperMode } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { RemoteKovaAppProvider } from '#wallet-api/manifests/remote-manifests.tsx'
import { NumberStepper } from './accounts/number-stepper.tsx'
import { CatalogProviderOverride } from './developer/config/catalog-provider-override.tsx'
import { FeatureFlagsSection } from './developer/flags/feature-flags-section.tsx'
import { adoptExperimentalValues } from './experimental/experimental-features.ts'
import { ExperimentalSettingsTab } from './experimental/experimental-settings-tab.tsx'
import { HelpSettingsTab } from './help/help-settings-tab.tsx'
import { askService } from './help/network-check.ts'
import SettingsPage from './page/settings-page.tsx'

let store: AppStore
beforeEach(() => {
  startFakeMainProcess()
  store = createStore()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const show = (children: ReactNode, path = '/') =>
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <Start path={path}>{children}</Start>
      </SceneSurroundings>
    </Provider>,
  )
function Start({ path, children }: { path: string; children: ReactNode }) {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const start = useEffectEvent(() => void navigate(path))
  useEffect(() => start(), [])
  return (
    <>
      {children}
      <output>{pathname}</output>
    </>
  )
}
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
const selectedTab = () => screen.getByRole('tab', { selected: true }).textContent

describe('the page', () => {
  it.each([
    ['/settings', 'General'],
    ['/settings/nowhere', 'General'],
    ['/settings/help/below', 'Help'],
    ['/settings/developer', 'General'],
    ['/onboarding/settings/help', 'Help'],
  ])('shows at %s the tab %s', (path, tab) => {
    show(<SettingsPage />, path)
    expect(selectedTab()).toBe(tab)
  })

  it('stays below the onboarding, and follows the developer mode', () => {
    show(<SettingsPage />, '/onboarding/settings')
    fireEvent.click(screen.getByRole('tab', { name: 'Help' }))
    expect(screen.getByRole('status').textContent).toBe('/onboarding/settings/help')

    act(() => void store.dispatch(setDeveloperMode(true)))
    fireEvent.click(screen.getByRole('tab', { name: 'Developer' }))
    expect(selectedTab()).toBe('Developer')
    act(() => void store.dispatch(setDeveloperMode(false)))
    expect(selectedTab()).toBe('General')
  })
})

describe('a number', () => {
  const onChange = vi.fn()
  beforeEach(() => {
    vi.useFakeTimers()
    onChange.mockClear()
  })
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Blocks' })
  const draw = () =>
    show(<NumberStepper label="Blocks" value={2} min={1} max={5} onChange={onChange} />)

  it('rises while the button is held, and is reported once', () => {
    draw()
    fireEvent.mouseDown(screen.getByRole('button', { name: 'Blocks: more' }))
    expect(field().value).toBe('3')
    act(() => void vi.advanceTimersByTime(160))
    expect(field().value).toBe('4')
    act(() => void vi.advanceTimersByTime(1000))
    expect(field().value).toBe('5')
    expect(onChange.mock.calls).toEqual([[5]])
  })

  it('stands as it is typed, and is limited only when the field is left', () => {
    draw()
    const type = (value: string) => fireEvent.change(field(), { target: { value } })
    for (const text of ['', '4']) type(text)
    expect(field().value).toBe('4')
    act(() => void vi.advanceTimersByTime(300))
    for (const text of ['', '40']) type(text)
    expect(field().value).toBe('40')
    act(() => void vi.advanceTimersByTime(300))
    expect(onChange.mock.calls).toEqual([[4]])
    fireEvent.blur(field())
    expect(field().value).toBe('5')
    act(() => void vi.advanceTimersByTime(300))
    expect(onChange.mock.calls).toEqual([[4], [5]])
  })

  it('is kept when the user leaves at once', () => {
    const { unmount } = draw()
    fireEvent.change(field(), { target: { value: '99' } })
    fireEvent.change(field(), { target: { value: 'many' } })
    fireEvent.change(field(), { target: { value: '4' } })
    fireEvent(window, new Event('beforeunload'))
    expect(onChange.mock.calls).toEqual([[4]])
    fireEvent.change(field(), { target: { value: '5' } })
    unmount()
    vi.advanceTimersByTime(1000)
    expect(onChange.mock.calls).toEqual([[4], [5]])
  })
})

it('a catalogue can be applied only when the address now in the field lists apps', async () => {
  const server = setupServer(
    http.get('https://apps.test/slow', async () => {
      await delay(150)
      return HttpResponse.json([{ id: 'app' }])
    }),
    http.get('https://apps.test/empty', () => HttpResponse.json([])),
    http.get('https://apps.test/good', () => HttpResponse.json([{ id: 'app' }])),
  )
  server.listen()
  try {
    const parameters = { platform: 'desktop', zvxVersion: '', lang: 'en' } as const
    const setProvider = vi.fn()
    show(
      <RemoteKovaAppProvider
        provider="production"
        setProvider={setProvider}
        updateFrequency={1e6}
        parameters={{ ...parameters, allowDebugApps: false, allowExperimentalApps: false }}
      >
        <CatalogProviderOverride />
      </RemoteKovaAppProvider>,
    )
    fireEvent.click(screen.getByRole('switch'))
    const type = (path: string) =>
      fireEvent.change(screen.getByRole('textbox'), {
        target: { value: `https://apps.test/${path}` },
      })
    const apply = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Apply' })
    type('slow')
    type('empty')
    await vi.waitFor(() => expect(apply().disabled).toBe(true))
    await new Promise(resolve => setTimeout(resolve, 250))
    expect(apply().disabled).toBe(true)

    type('good')
    await vi.waitFor(() => expect(apply().getAttribute('aria-busy')).toBeNull())
    fireEvent.click(apply())
    expect(setProvider).toHaveBeenLastCalledWith('https://apps.test/good')
    expect(apply().disabled).toBe(true)
  } finally {
    server.close()
  }
})

it('a reset that fails shows the way to the data folder', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const openFolder = vi.fn()
  const quit = vi.fn()
  startFakeMainProcess({
    cleanCache: () => Promise.reject(new Error('in use')),
    'open-user-data-directory': openFolder,
    'app:quit': quit,
  })
  show(<HelpSettingsTab />)
  press('Clear')
  fireEvent.click(await screen.findByRole('button', { name: 'Confirm' }))
  fireEvent.click(await screen.findByRole('button', { name: 'Open folder' }))
  await vi.waitFor(() => expect(quit).toHaveBeenCalledOnce())
  expect(openFolder).toHaveBeenCalledOnce()
  logged.mockRestore()
})

it('a flag is overridden by JSON that fits it, and restored', () => {
  show(<FeatureFlagsSection />)
  press('Show: Feature flags')
  press('Engagement')
  press('releaseTour')
  const override = (text: string) => {
    fireEvent.change(screen.getByRole('textbox'), { target: { value: text } })
    press('Override')
  }
  const flag = () => selectFeatureFlag(store.getState(), 'releaseTour')
  for (const wrong of ['{', '5', '{"enabled":true,"params":{"variant":"q9"}}']) override(wrong)
  expect(flag().enabled).toBe(false)
  override('{"enabled":true,"params":{"variant":"q2"}}')
  expect(flag()).toEqual({ enabled: true, params: { variant: 'q2' }, overridesRemote: true })
  press('Restore')
  expect(flag()).toEqual({ enabled: false })
})

it('a start takes over what was chosen, but for what the process was started with', () => {
  setEnv('FORCE_PROVIDER', 4)
  adoptExperimentalValues({ FORCE_PROVIDER: 7, MANAGER_DEV_MODE: true, MOCK: 'seed' })
  expect([getEnv('FORCE_PROVIDER'), getEnv('MANAGER_DEV_MODE')]).toEqual([4, true])
  expect(isEnvDefault('MOCK')).toBe(true)
})

it('a service that refuses the question is in reach', async () => {
  const server = setupServer(
    http.get('https://refusing.test', () => new HttpResponse(null, { status: 403 })),
    http.get('https://gone.test', () => HttpResponse.error()),
  )
  server.listen()
  const answers = await Promise.all(['https://refusing.test', 'https://gone.test'].map(askService))
  server.close()
  expect(answers.map(({ status }) => status)).toEqual(['success', 'error'])
})

it('the check of the network tells what is wrong', async () => {
  const error = 'The connection was refused'
  const test = { title: 'prices', translationKey: '', status: 'error', error }
  show(<NetworkTroubleshootTable state={[test]} />)
  fireEvent.mouseEnter(screen.getByText('❌'))
  await screen.findByText(error)
})

it('an experimental setting offers to clean the cache, also when the wallet closes at once', () => {
  show(<ExperimentalSettingsTab />)
  fireEvent.click(screen.getAllByRole('switch')[0] as HTMLElement)
  expect(store.getState().settings.showClearCacheBanner).toBe(true)
})

it('any room’s file of texts brings its language', () => {
  expect(findLanguages(['../a/texts.fr.json', '../b/texts.xx.json'])).toEqual(['en', 'fr'])
})
