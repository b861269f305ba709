// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { createElement } from 'react'
import { I18nextProvider } from 'react-i18next'
import { expect, test, vi } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { formatTimeLeft, TimeLeft } from './time-left.tsx'

const dispatch = vi.fn()
vi.mock('#core/sync/use-bridge-sync.ts', () => ({ useBridgeSyncDispatch: () => dispatch }))

test.each([
  [90_061, '1d : 1h : 1m : 1s'],
  [3600, '1h : 0s'],
  [59, '59s'],
  [864_000, '10d : 0s'],
])('%i seconds are written %s', (seconds, text) => {
  expect(formatTimeLeft(seconds)).toBe(text)
})

test('the account is asked for what the clock says is ready, until it knows', () => {
  const draw = (seconds: number, isReady: boolean) =>
    createElement(TimeLeft, {
      until: new Date(Date.now() + seconds * 1000),
      accountId: 'id',
      isReady,
    })
  const { rerender } = render(draw(60, false), {
    wrapper: ({ children }) => createElement(I18nextProvider, { i18n, children }),
  })
  rerender(draw(-1, true))
  expect(dispatch).not.toHaveBeenCalled()
  rerender(draw(-1, false))
  expect(dispatch).toHaveBeenCalledOnce()
})
