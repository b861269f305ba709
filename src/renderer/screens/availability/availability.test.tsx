// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { setEnvValue } from '#core/env/env.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { AppAvailabilityGate } from './app-availability-gate.tsx'

afterEach(cleanup)

function draw(params: { status: string; reason: string }) {
  setEnvValue('SUPPORT_URL', 'https://support.example')
  const openExternal = vi.fn(async () => {})
  const store = createStore()
  store.dispatch(setOverride({ key: 'appAvailability', value: { enabled: true, params } }))
  render(
    <Provider store={store}>
      <LinkingProvider
        linking={{ openExternal, localization: { language: 'zh', sites: getMakerSites() } }}
      >
        <SceneSurroundings scheme="light">
          <AppAvailabilityGate>the wallet</AppAvailabilityGate>
        </SceneSurroundings>
      </LinkingProvider>
    </Provider>,
  )
  return openExternal
}

it('shows a notice with one way out in place of the wallet, only where it is blocked', () => {
  const openExternal = draw({ status: 'unavailable', reason: 'geoBlocked' })
  expect(screen.queryByText('the wallet')).toBeNull()
  fireEvent.click(screen.getByRole('button'))
  expect(openExternal).toHaveBeenCalledWith(
    'https://support.example/zh-cn/article/Why-Taliso-Complies-with-Sanctions',
  )
  cleanup()
  draw({ status: 'unavailable', reason: 'maintenance' })
  expect(screen.getByText('the wallet')).toBeTruthy()
})
