// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { beforeEach, expect, test, vi } from 'vitest'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { useOnboardingContext } from '#renderer/screens/onboarding/container/onboarding-context.ts'
import { OnboardingFrame } from '#renderer/screens/onboarding/container/onboarding-frame.tsx'
import { keepOnboardingMemory } from '#renderer/screens/onboarding/container/onboarding-memory.ts'
import { findSurprise } from '#renderer/screens/onboarding/device/device-notice.tsx'
import { useFollowedDevice } from '#renderer/screens/onboarding/device/use-followed-device.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { addDevice, resetDevices } from '#renderer/shell/store/devices.slice.ts'
import { useCompanion } from './use-companion.ts'

supplyFakeHost()

let store: ReturnType<typeof createStore>
let isOnboarded: boolean
beforeEach(() => {
  store = createStore()
  localStorage.clear()
  const flags = () => (isOnboarded ? '04000000' : '00000007') // 7: it asks for a PIN
  plugInScriptedDevice(apdu =>
    apdu.startsWith('e001') ? `3300000405${'322e332e30'}04${flags()}${'00'.repeat(5)}9000` : '6e00',
  )
})

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>
    <OnboardingFrame>{children}</OnboardingFrame>
  </Provider>
)

function plugIn(deviceId: string, device: { modelId: DeviceModelId; hasPhrase: boolean }) {
  isOnboarded = device.hasPhrase
  act(() => {
    store.dispatch(resetDevices())
    store.dispatch(addDevice({ deviceId, modelId: device.modelId, wired: true }))
  })
}

test.each<DeviceModelId>(['tavro', 'mirel'])(
  'what is known of a device is not believed of the %s that is chosen next',
  async modelId => {
    const companion = { isKnown: true, check: 'early' } as const
    keepOnboardingMemory({ deviceModelId: 'tavro', path: '/onboarding/', companion })
    const choice = renderHook(useOnboardingContext, { wrapper })
    act(() => choice.result.current.setDeviceModelId(modelId))

    const { result } = renderHook(() => useCompanion(modelId), { wrapper })
    plugIn('second', { modelId, hasPhrase: true })
    await vi.waitFor(() => expect(result.current.isStrange).toBe(true))
    expect(result.current.memory.check).toBeUndefined()
  },
)

test('the set-up is not over for a device that may be somebody else’s', async () => {
  keepOnboardingMemory({ deviceModelId: 'tavro', companion: { check: 'early', isSyncDone: true } })
  const { result } = renderHook(() => useCompanion('tavro'), { wrapper })
  plugIn('other', { modelId: 'tavro', hasPhrase: true })
  await vi.waitFor(() => expect(result.current.isStrange).toBe(true))
  expect(result.current.stepKey).toBeUndefined()
})

type Seen = { hasPhrase: boolean | undefined; isStrange: boolean }

function useButtonsDevice(): Seen {
  const followed = useFollowedDevice({ isNeeded: false })
  const surprise = findSurprise({ ...followed, useCase: 'setup-device' })
  return { hasPhrase: followed.state?.isOnboarded, isStrange: surprise === 'alreadySetUp' }
}
function useTouchscreenDevice(): Seen {
  const { state, isStrange } = useCompanion('tavro')
  return { hasPhrase: state?.isOnboarded, isStrange }
}

test.each<[DeviceModelId, () => Seen]>([
  ['tavro', useTouchscreenDevice],
  ['pelloB', useButtonsDevice],
])(
  'a %s that comes with a recovery phrase is not taken for the new one before',
  async (modelId, useIt) => {
    const { result } = renderHook(useIt, { wrapper })
    const sees = (seen: Seen) => vi.waitFor(() => expect(result.current).toEqual(seen))
    plugIn('new', { modelId, hasPhrase: false })
    await sees({ hasPhrase: false, isStrange: false })
    plugIn('other', { modelId, hasPhrase: true })
    await sees({ hasPhrase: true, isStrange: true })

    plugIn('new again', { modelId, hasPhrase: false })
    await sees({ hasPhrase: false, isStrange: false })
    isOnboarded = true // while the wallet watches
    await sees({ hasPhrase: true, isStrange: false })
  },
)
