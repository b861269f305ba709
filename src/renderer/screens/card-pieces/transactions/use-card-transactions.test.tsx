// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { beforeEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { openCardSession } from '#packages/pay/card-api/card-session.slice.ts'
import { listSampleTransactions } from '#packages/pay/card-api/samples/sample-transactions.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useCardTransactions } from './use-card-transactions.ts'

const pages = ['FOOD', 'HEALTH', 'ATM'].map(category =>
  listSampleTransactions().filter(({ mccCategory }) => mccCategory === category),
)

beforeEach(() => setEnv('CARD_BAANX_API_URL', 'https://issuer.test'))

function renderPayments(ticker?: string) {
  const store = createStore()
  store.dispatch(openCardSession({ accessToken: 'a', refreshToken: 'b' }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  return renderHook(() => useCardTransactions(ticker ? { ticker } : undefined), { wrapper }).result
}

test('payments of one coin are looked for on all pages', async () => {
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(pages[Number(new URL(url).searchParams.get('page'))] ?? []),
  )
  const [ether, tether] = [renderPayments('eth'), renderPayments('usdt')]
  await vi.waitFor(() => expect(ether.current.state).toBe('ready'))
  expect(ether.current.transactions).toHaveLength(1)
  await vi.waitFor(() => expect(tether.current.state).toBe('empty'))
})

test('an odd payment hides no others, and a page that failed can be asked for again', async () => {
  const [first = [], second = []] = pages
  let answers: unknown[] = [[{ ...first[0], id: 'odd', transactionCurrency: null }, ...first]]
  const refuse = vi.fn(() => Response.json({}, { status: 403 }))
  vi.stubGlobal('fetch', async (url: string) => {
    const answer = answers[Number(new URL(url).searchParams.get('page'))]
    return answer ? Response.json(answer) : refuse()
  })
  const payments = renderPayments()
  const loadMoreUntil = (check: () => void) =>
    vi.waitFor(() => {
      act(() => payments.current.loadMore?.())
      check()
    })
  await vi.waitFor(() => expect(payments.current.transactions).toHaveLength(first.length))
  await loadMoreUntil(() => expect(refuse).toHaveBeenCalled())

  // Some services give their last page for each one after it.
  answers = [first, second, second]
  const count = first.length + second.length
  await loadMoreUntil(() => expect(payments.current.transactions).toHaveLength(count))
  await loadMoreUntil(() => expect(payments.current.loadMore).toBeUndefined())
})

test('a failure is not taken for a card without payments', async () => {
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 403 }))
  const payments = renderPayments('btc')
  await vi.waitFor(() => expect(payments.current.state).toBe('error'))
})
