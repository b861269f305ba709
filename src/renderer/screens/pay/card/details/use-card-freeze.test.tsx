// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { openCardSession } from '#packages/pay/card-api/card-session.slice.ts'
import { makeSampleCard } from '#packages/pay/card-api/samples/sample-card.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useCardFreeze } from './use-card-freeze.ts'

test('what the issuer has confirmed is shown, also if the card cannot be read again', async () => {
  let isReadable = true
  vi.stubGlobal('fetch', async (url: string) =>
    url.endsWith('/status') && !isReadable
      ? Response.json({}, { status: 403 })
      : Response.json(makeSampleCard()),
  )
  const { result } = renderFreeze()
  await vi.waitFor(() => expect(result.current.isActionDisabled).toBe(false))

  isReadable = false
  for (const action of ['unfreeze', 'freeze']) {
    act(() => result.current.onOpenConfirm())
    await act(() => result.current.onConfirm())
    expect(result.current).toMatchObject({ action, confirmState: 'closed' })
  }

  // A refusal comes with status 200, too.
  vi.stubGlobal('fetch', async () => Response.json({ success: false }))
  act(() => result.current.onOpenConfirm())
  await act(() => result.current.onConfirm())
  expect(result.current).toMatchObject({ action: 'freeze', confirmState: 'error' })
})

test('a card does not look frozen once the issuer may have unfrozen it', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ ...makeSampleCard(), status: 'FROZEN' }))
  const { result } = renderFreeze()
  await vi.waitFor(() => expect(result.current.action).toBe('unfreeze'))

  vi.stubGlobal('fetch', async () => Response.json({}, { status: 503 }))
  act(() => result.current.onOpenConfirm())
  await act(() => result.current.onConfirm())
  expect(result.current).toMatchObject({ action: 'freeze', confirmState: 'error' })
})

function renderFreeze() {
  setEnv('CARD_BAANX_API_URL', 'https://issuer.test')
  const store = createStore()
  store.dispatch(openCardSession({ accessToken: 'a', refreshToken: 'b' }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  return renderHook(useCardFreeze, { wrapper })
}
