// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useRelativeDateFormatter } from './use-relative-date-formatter.ts'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 5, 15, 12) }))
afterEach(() => void vi.useRealTimers())

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={createStore()}>
    <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
  </Provider>
)

it.each([
  [new Date(2026, 5, 15, 12, 1), 'Just now'],
  [new Date(2026, 5, 15, 11, 59, 30), '1 minute ago'],
  [new Date(2026, 5, 15, 11), '1 hour ago'],
  [new Date(2026, 5, 8, 13), '6 days ago'],
  [new Date(2026, 5, 8, 12), 'Jun 8'],
  [new Date(2025, 11, 31), 'Dec 31, 25'],
  [new Date(Number.NaN), ''],
])('%s is %j', (date, text) => {
  const { result } = renderHook(useRelativeDateFormatter, { wrapper })
  expect(result.current(date)).toBe(text)
})
