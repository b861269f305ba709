// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { afterEach, expect, test, vi } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { BuySellLoader } from './buy-sell-loader.tsx'

vi.mock('#core/feature-flags/use-feature.tsx', () => ({
  useFeature: () => ({ enabled: true, params: { durationMs: 2000 } }),
}))
afterEach(() => void vi.useRealTimers())

test('a provider that loads fast is covered for the time that was set, and no longer', () => {
  vi.useFakeTimers()
  const draw = (isLoading: boolean) => (
    <I18nextProvider i18n={i18n}>
      <BuySellLoader manifest={testManifest} isLoading={isLoading} description="Connecting" />
    </I18nextProvider>
  )
  const { rerender } = render(draw(true))
  act(() => void vi.advanceTimersByTime(300))
  rerender(draw(false))
  expect(screen.queryByText('Connecting')).not.toBeNull()
  act(() => void vi.advanceTimersByTime(1700))
  expect(screen.queryByText('Connecting')).toBeNull()
})
