// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useAddressVerificationFlow } from './use-address-verification-flow.ts'

const store = createStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)

test.each([
  ['before the device shows the address', [], true],
  ['while the device shows it', ['verifying'], false],
  ['once it is confirmed', ['verifying', 'verified'], true],
  ['once it is refused', ['verifying', 'cancelled'], false],
])('who leaves %s', async (_, states, isGivenOut) => {
  const onReturn = vi.fn()
  const { result } = renderHook(useAddressVerificationFlow, { wrapper })
  await act(async () => result.current.openIntro(makeTestAccount('0x1'), onReturn))
  // It waits for the pieces of the account's family.
  await vi.waitFor(() => expect(result.current.introduction.isOpen).toBe(true))
  await act(() => result.current.introduction.onVerify())
  const request = result.current.request as NonNullable<typeof result.current.request>
  act(() => {
    for (const type of states) request.onIntentJobStateChanged?.({ type })
    request.onUserCancel()
  })
  expect(onReturn).toHaveBeenCalledTimes(isGivenOut ? 1 : 0)
})
