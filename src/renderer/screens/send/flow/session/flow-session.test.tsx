// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { SendFlowSessionProvider } from './flow-session-provider.tsx'
import { useReportMessage } from './use-report-message.ts'

const { track } = vi.hoisted(() => ({ track: vi.fn() }))
vi.mock('#core/analytics/track.ts', () => ({ track }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  track.mockClear()
})

const parentAccount = makeTestAccount('0x1')
const account = makeTestTokenAccount(parentAccount)

function Field({ problem, isTransient }: { problem?: string; isTransient?: boolean }) {
  const message = { messageId: `error:${problem}`, messageType: 'error' as const }
  const metadata = { recipientLength: 0, memoType: null }
  useReportMessage({
    step: 'RECIPIENT',
    request: problem ? { account, parentAccount, step: 'RECIPIENT', message, metadata } : null,
    isTransient,
  })
  return <input />
}

const inSession = (field: Parameters<typeof Field>[0]) => (
  <StrictMode>
    <SendFlowSessionProvider>
      <Field {...field} />
    </SendFlowSessionProvider>
  </StrictMode>
)
const wait = (time: number) => act(async () => void vi.advanceTimersByTime(time))
const reported = () => track.mock.calls.map(([, { message_id }]) => message_id)

it('reports what the user had time to read, once', async () => {
  const { rerender, unmount } = render(inSession({ problem: 'short' }))
  await wait(400)
  rerender(inSession({ problem: 'amount' }))
  await wait(499)
  expect(reported()).toEqual([])
  await wait(1)
  expect(reported()).toEqual(['error:amount'])
  expect(track.mock.calls[0]).toEqual([
    'error_displayed',
    {
      flow: 'send',
      newSendFlow: true,
      blockchain: 'ethereum',
      currency: 'TEST',
      currency_id: account.token.id,
      flow_session_id: expect.stringMatching(/^[\da-f-]{36}$/),
      step: 'RECIPIENT',
      message_id: 'error:amount',
      message_type: 'error',
      suppressed_errors: [],
      recipient_length: 0,
    },
  ])

  rerender(inSession({}))
  rerender(inSession({ problem: 'amount' }))
  await wait(1000)
  rerender(inSession({ problem: 'hidden', isTransient: true }))
  await wait(1000)
  expect(reported()).toHaveLength(1)

  rerender(inSession({ problem: 'late' }))
  unmount()
  await wait(1000)
  expect(reported()).toHaveLength(1)
})

it('reports at once when the user moves on', () => {
  render(inSession({ problem: 'recipient' }))
  fireEvent.focusOut(screen.getByRole('textbox'))
  expect(reported()).toEqual(['error:recipient'])
})
