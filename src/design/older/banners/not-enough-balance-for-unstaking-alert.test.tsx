// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { NotEnoughBalanceForUnstakingAlert } from './not-enough-balance-for-unstaking-alert.tsx'

const calls: unknown[] = []
vi.mock('#core/analytics/track.ts', () => ({
  track: (_: string, { button, page }: Record<string, string>) => calls.push([button, page]),
}))

const currency = getCryptoCurrencyById('cosmos')
const account = await generateMockAccount('test', { currency, operationsSize: 0 })

afterEach(() => {
  cleanup()
  calls.length = 0
})

function Place() {
  const { pathname, state } = useLocation()
  return <output>{JSON.stringify([pathname, state])}</output>
}

function show({ isBuyable = false, isSwappable = false }) {
  supplyFakeHost({
    useRampCatalogCurrencies: () => ({ isCurrencyAvailable: () => isBuyable }),
    useSwapCurrencyIds: () => ({ data: isSwappable ? ['cosmos'] : [] }),
    openModal: (name, data) => calls.push([name, data]),
  })
  render(
    <SceneSurroundings scheme="light">
      <NotEnoughBalanceForUnstakingAlert account={account} onClose={() => calls.push('closed')} />
      <Place />
    </SceneSurroundings>,
  )
}

test.each([
  [{}, 'To get more ATOM, receive it.'],
  [{ isBuyable: true }, 'To get more ATOM, buy it or receive it.'],
  [{ isSwappable: true }, 'To get more ATOM, swap another coin or receive it.'],
  [
    { isBuyable: true, isSwappable: true },
    'To get more ATOM, buy it, swap another coin or receive it.',
  ],
])('with %o it offers what there is', (ways, sentence) => {
  show(ways)
  expect(document.body.textContent).toContain(sentence)
})

const page = 'UndelegateFlowModal'

test.each([
  {
    link: 'buy it',
    place: ['/exchange', { currency: 'cosmos', account: account.id, mode: 'buy', returnTo: '/' }],
    reports: [['buy', page], 'closed'],
  },
  {
    link: 'swap another coin',
    place: [
      '/swap',
      {
        defaultAmountFrom: '0',
        from: '/',
        defaultCurrency: { toCurrencyId: 'cosmos' },
        defaultAccountId: account.id,
      },
    ],
    reports: [['swap', page], 'closed'],
  },
  {
    link: 'receive it',
    place: ['/', null],
    reports: ['closed', ['receive', page], ['MODAL_RECEIVE', { account, sourcePage: page }]],
  },
])('"$link" leads there', ({ link, place, reports }) => {
  show({ isBuyable: true, isSwappable: true })
  fireEvent.click(screen.getByText(link))
  expect(JSON.parse(screen.getByRole('status').textContent)).toEqual(place)
  expect(calls).toEqual(reports)
})
