// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { LargeScreenUpsellPlacement } from '#renderer/engagement/upsell/large-screen-upsell-placement.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { openInformationCenter } from '#renderer/shell/store/ui.slice.ts'
import { AnnouncementCard } from './announcements/announcement-card.tsx'

const openURL = vi.hoisted(() => vi.fn())
vi.mock('#renderer/shell/websites/open-url.ts', () => ({ openURL }))

let store: AppStore
beforeEach(() => {
  store = createStore()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const Address = () => <output>{useLocation().pathname + useLocation().search}</output>
const draw = (element: React.ReactNode) => (
  <Provider store={store}>
    <I18nextProvider i18n={i18n}>
      <MemoryRouter>
        {element}
        <Address />
      </MemoryRouter>
    </I18nextProvider>
  </Provider>
)

it('follows links into the wallet and out of it, and leaves out what is no address', () => {
  const announce = (href: string) => (
    <AnnouncementCard key={href} isRead title="" text="" link={{ href }} utmCampaign="spring" />
  )
  const links = ['talisokova://market', 'https://a.test/?utm_medium=mail&b=1', '/market']
  render(draw(links.map(announce)))
  store.dispatch(openInformationCenter())
  const [within, outside, ...others] = screen.getAllByRole('button')
  expect(others).toEqual([])

  act(() => outside?.click())
  const tags = 'utm_medium=announcement&b=1&utm_campaign=spring'
  expect(openURL).toHaveBeenCalledWith(`https://a.test/?${tags}`)
  act(() => within?.click())
  expect(screen.getByRole('status').textContent).toMatch(/^\/market\?utm_medium=announcement/)
  expect(store.getState().UI.informationCenter.isOpen).toBe(false)
})

it('counts the offer as seen after two seconds, however often it is drawn meanwhile', () => {
  vi.useFakeTimers({ now: 1000 })
  const params = {
    opted_out: { enabled: true, link: 'https://a.test' },
    audience: { models: { pelloB: true } },
    cooldownDays: { default: -Infinity },
    banners: { 'notification-center': true },
  }
  store.dispatch(setOverride({ key: 'largeScreenUpsell', value: { enabled: true, params } }))
  store.dispatch(updateSettings({ devicesModelList: ['pelloB'] }))
  const seen = () => store.getState().settings.anonymousUserNotifications
  const placement = () => draw(<LargeScreenUpsellPlacement location="notification_center" />)
  const { rerender } = render(placement())
  for (const _ of [1, 2]) {
    expect(seen()).toEqual({})
    act(() => void vi.advanceTimersByTime(1000))
    rerender(placement())
  }
  expect(seen()).toEqual({ TPAUpsell: 1000 })
})
