// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import {
  initPostOnboarding,
  type PostOnboardingAction,
  setPostOnboardingActionCompleted,
} from '#core/post-onboarding/post-onboarding.ts'
import {
  PostOnboardingProvider,
  useStartPostOnboarding,
} from '#core/post-onboarding/use-post-onboarding.tsx'
import { isFinishPostOnboardingOpen } from '#renderer/shell/content-cards/finish-post-onboarding.ts'
import { mountSetDrawer } from '#renderer/shell/drawer/drawer.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { setWalletSyncFlow } from '#renderer/shell/store/wallet-sync-actions.ts'
import { PostOnboardingMockScreen } from './actions/post-onboarding-mock-screen.tsx'
import { useActionStarts } from './actions/use-action-starts.ts'
import { PostOnboardingServices } from './post-onboarding-services.tsx'
import { useNavigateToPostOnboardingHub } from './use-navigate-to-post-onboarding-hub.ts'
import { usePostOnboardingDialogSteps } from './use-post-onboarding-dialog-steps.ts'

afterEach(cleanup)

const actions: PostOnboardingAction[] = [
  { id: 'buyCrypto', title: '', description: '' },
  { id: 'customImage', title: 'my title', description: 'mine' },
  { id: 'assetsTransfer', title: '', description: '', getIsAlreadyCompleted: async () => true },
  {
    id: 'restova',
    title: '',
    description: '',
    getIsAlreadyCompleted: async () => Promise.reject(new Error('out of reach')),
  },
  { id: 'discoverWallet', title: '', description: '', featureFlagId: 'zvwProductTour' },
  {
    id: 'syncAccounts',
    title: '',
    description: '',
    featureFlagId: 'zvkTalisoSyncEntryPoints',
    featureFlagParamId: 'postOnboarding',
  },
]

function setUp(deviceModelId: DeviceModelId = 'tavro') {
  const store = createStore()
  const params = { postOnboarding: false }
  store.dispatch(setOverride({ key: 'zvkTalisoSyncEntryPoints', value: { enabled: true, params } }))
  const actionsIds = ['deviceOnboarded' as const, ...actions.map(({ id }) => id)]
  store.dispatch(initPostOnboarding({ deviceModelId, actionsIds }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter initialEntries={['/first', '/second']}>
        <PostOnboardingProvider getPostOnboardingAction={id => actions.find(a => a.id === id)}>
          {children}
        </PostOnboardingProvider>
      </MemoryRouter>
    </Provider>
  )
  return { store, wrapper }
}

it('lists what is offered, and finds out what has been done elsewhere', async () => {
  const { store, wrapper } = setUp()
  const { result } = renderHook(usePostOnboardingDialogSteps, { wrapper })
  const read = () => result.current.steps.map(({ id, completed }) => (completed ? `${id} ✓` : id))
  await waitFor(() =>
    expect(read()).toEqual(['deviceOnboarded ✓', 'customImage', 'assetsTransfer ✓', 'restova']),
  )
  expect(result.current.steps[1]?.title).toBe('my title')
  act(() => {
    store.dispatch(setPostOnboardingActionCompleted({ actionId: 'customImage' }))
    store.dispatch(setPostOnboardingActionCompleted({ actionId: 'restova' }))
  })
  expect(result.current).toMatchObject({
    completedStepsAmount: 4,
    totalStepsAmount: 4,
    allStepsCompleted: true,
  })
})

it.each<[DeviceModelId, isWidget: boolean, wasRedirected: boolean, path: string, isOpen: boolean]>([
  ['tavro', false, false, '/post-onboarding', false],
  ['tavro', true, false, '/restova/restova-x?redirectTo=upsell', true],
  ['pelloA', true, false, '/', true],
  ['pelloA', true, true, '/', false],
])('%s, on the portfolio: %s, seen: %s, leads to %s', (model, enabled, seen, path, isOpen) => {
  // The device before, until the moment of the call.
  const { store, wrapper } = setUp(model === 'tavro' ? 'pelloA' : 'tavro')
  const params = {
    restovaId: 'restova-x',
    onboardingCompleted: { upsellURI: 'talisokova://restova/restova-prod' },
  }
  store.dispatch(setOverride({ key: 'onboardingWidget', value: { enabled } }))
  store.dispatch(setOverride({ key: 'restovaServicesDesktop', value: { enabled: true, params } }))
  store.dispatch(updateSettings({ hasRedirectedToPostOnboarding: seen }))
  const { result } = renderHook(
    () => ({ open: useNavigateToPostOnboardingHub(), at: useLocation() }),
    { wrapper },
  )
  act(() => {
    store.dispatch(initPostOnboarding({ deviceModelId: model, actionsIds: [] }))
    result.current.open()
  })
  expect(result.current.at.pathname + result.current.at.search).toContain(path)
  expect(isFinishPostOnboardingOpen(store.getState())).toBe(isOpen)
})

it('begins the sync anew, wherever its drawer was left', () => {
  const { store, wrapper } = setUp()
  store.dispatch(setWalletSyncFlow({ flow: 'ManageBackup', step: 'BackupDeleted' }))
  const { result } = renderHook(useActionStarts, { wrapper })
  act(() => result.current.syncAccounts?.())
  const begun = { isDrawerVisible: true, flow: 'Activation', step: 'CreateOrSynchronize' }
  expect(store.getState().walletSyncUI).toMatchObject(begun)
})

const useStartAndSteps = () => ({
  start: useStartPostOnboarding(),
  ...usePostOnboardingDialogSteps(),
})

it('opens a mock page for each mock step', () => {
  const store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <MemoryRouter>
        <PostOnboardingServices>{children}</PostOnboardingServices>
      </MemoryRouter>
    </Provider>
  )
  const { result } = renderHook(useStartAndSteps, { wrapper })
  const setDrawer = vi.fn()
  const unmount = mountSetDrawer(setDrawer)
  act(() => result.current.start({ deviceModelId: 'tavro', mock: true, canShowRestova: true }))
  for (const step of result.current.steps) step.startAction()
  unmount()
  expect(setDrawer.mock.calls.map(([Screen, props]) => [Screen, props.id])).toContainEqual([
    PostOnboardingMockScreen,
    'assetsTransferMock',
  ])
})
