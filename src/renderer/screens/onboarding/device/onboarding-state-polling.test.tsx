// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { of, Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import type { OnboardingPollingResult, OnboardingState } from '#device/tasks/onboarding-state.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { isAddressDoubtful } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useOnboardingStatePolling } from './use-onboarding-state-polling.ts'

const onboardingState: OnboardingState = {
  isOnboarded: false,
  isInRecoveryMode: false,
  managerAllowed: false,
  currentOnboardingStep: 'Pin',
  recoveryKeyStatus: 'None',
  seedWordIndex: 0,
}
const good = { onboardingState, allowedError: null, lockedDevice: false }
const locked = { onboardingState: null, allowedError: new Error('locked'), lockedDevice: true }

const store = createStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)

it('keeps what it knows while a failure passes, and begins anew with another device', () => {
  let results = new Subject<OnboardingPollingResult>()
  const poll = vi.fn(() => results)
  const { result, rerender } = renderHook(
    ({ deviceId }) =>
      useOnboardingStatePolling({
        getOnboardingStatePolling: poll,
        device: deviceId ? { deviceId, modelId: 'pelloB', wired: true } : null,
        pollingPeriodMs: 1000,
      }),
    { initialProps: { deviceId: '' }, wrapper },
  )
  expect(poll).not.toHaveBeenCalled()
  rerender({ deviceId: 'a' })
  act(() => results.next(good))
  act(() => results.next({ ...good, onboardingState: { ...onboardingState } }))
  expect(result.current.onboardingState).toBe(onboardingState)

  act(() => results.next(locked))
  act(() => results.next({ ...locked, allowedError: new Error('still locked') }))
  expect(result.current).toMatchObject({ ...locked, onboardingState })
  act(() => results.error({ name: 'Odd', message: 'thing' }))
  expect(result.current).toMatchObject({
    allowedError: null,
    lockedDevice: false,
    fatalError: { name: 'OnboardingStatePollingError', message: 'Error from: Odd thing' },
  })

  results = new Subject()
  rerender({ deviceId: 'b' })
  act(() => results.next(good))
  expect(result.current.fatalError).toBeNull()
})

it.each<[OnboardingStep, boolean]>([
  ['RestoreSeed', false],
  ['NewDevice', true],
])(
  'at %s, the addresses of the words before are doubtful: %s',
  (currentOnboardingStep, isDoubtful) => {
    const account = makeTestAccount('0x1')
    store.dispatch(replaceAccounts([account]))
    const result = { ...good, onboardingState: { ...onboardingState, currentOnboardingStep } }
    const poll = () => of(result)
    const device = { deviceId: 'a', modelId: 'pelloB', wired: true } as const
    renderHook(
      () =>
        useOnboardingStatePolling({
          getOnboardingStatePolling: poll,
          device,
          pollingPeriodMs: 1000,
        }),
      { wrapper },
    )
    expect(isAddressDoubtful(store.getState(), account)).toBe(isDoubtful)
  },
)
