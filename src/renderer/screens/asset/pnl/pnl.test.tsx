// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { PnLResult } from '#core/portfolio/profit-and-loss.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { buildPortfolioPnlCards } from './pnl-cards.ts'
import { usePnlViewModel } from './use-pnl-view-model.ts'

afterEach(cleanup)

const store = createStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nextProvider i18n={i18n}>
    <Provider store={store}>{children}</Provider>
  </I18nextProvider>
)
const cents = (value: number) => new BigNumber(value)

/** Coins for 100 dollars came in; half of them left 10 dollars dearer, the others lost 20 dollars. */
const pnl: PnLResult = {
  unrealisedPnL: cents(-2000),
  realisedPnL: cents(1000),
  totalPnL: cents(-1000),
  costBasis: cents(5000),
  lifetimeCost: cents(10_000),
}

it('explains an asset by its total return and its entry price, in discreet mode without figures', () => {
  const { result } = renderHook(
    () =>
      usePnlViewModel({
        namespace: 'pnl.asset',
        pnlData: pnl,
        accountsCount: 1,
        secondaryCard: {
          id: 'averageEntryPrice',
          titleKey: 'pnl.asset.entry.title',
          tooltipKey: 'pnl.asset.entry.tooltip',
          value: cents(0.001234),
        },
      }),
    { wrapper },
  )
  const [total, entry] = result.current.items
  expect(total).toMatchObject({ type: 'interactive', value: '$10.00', trend: 'down' })
  expect(entry).toMatchObject({ type: 'info', value: '$0.000012' })
  expect(result.current.detail.items.map(({ percentage }) => percentage)).toEqual([
    undefined,
    -40,
    20,
    -10,
  ])

  act(() => total?.type === 'interactive' && total.onClick())
  expect(result.current.dialog.isOpen).toBe(true)

  act(() => void store.dispatch(updateSettings({ discreetMode: true })))
  const shown = [...result.current.items, ...result.current.detail.items]
  expect(shown.map(({ value }) => value).join()).not.toMatch(/\d/)
})

it.each([
  ['nothing known', undefined, 1, false],
  ['no accounts', pnl, 0, false],
  ['coins with a price', pnl, 1, true],
])('with %s', (_, pnlData, accountsCount, expected) => {
  const { result } = renderHook(
    () =>
      usePnlViewModel({
        namespace: 'pnl.portfolio',
        pnlData,
        accountsCount,
        buildCards: buildPortfolioPnlCards,
      }),
    { wrapper },
  )
  expect(result.current.shouldDisplayPnl).toBe(expected)
  expect(result.current.items).toHaveLength(3)
})
