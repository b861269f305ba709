// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { featureFlags, setOverride } from '#core/feature-flags/feature-flags.ts'
import {
  importPostOnboardingState,
  isPostOnboardingActionCompleted,
  onboardingDateSelector,
  type PostOnboardingAction,
  postOnboarding,
} from './post-onboarding.ts'
import { PostOnboardingProvider, useStartPostOnboarding } from './use-post-onboarding.tsx'
import {
  isFeatureSupportedOnDevice,
  useRestovaDeeplink,
  useRestovaUpsellUri,
} from './use-restova-links.ts'

const action = (id: PostOnboardingAction['id'], more: Partial<PostOnboardingAction> = {}) => ({
  id,
  title: id,
  description: '',
  ...more,
})

function start(actions: PostOnboardingAction[], canShowRestova: boolean) {
  const store = configureStore({
    reducer: {
      featureFlags: featureFlags.reducer,
      [postOnboarding.name]: postOnboarding.reducer,
    },
  })
  const params = { accounts: true, manager: false }
  store.dispatch(setOverride({ key: 'zvkTalisoSyncEntryPoints', value: { enabled: true, params } }))
  const navigate = vi.fn()
  const fallback = vi.fn()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <PostOnboardingProvider
        getPostOnboardingAction={id => actions.find(one => one.id === id)}
        getPostOnboardingActionsForDevice={() => actions}
        navigateToPostOnboardingHub={navigate}
      >
        {children}
      </PostOnboardingProvider>
    </Provider>
  )
  const { result } = renderHook(() => useStartPostOnboarding(), { wrapper })
  result.current({ deviceModelId: 'tavro', fallbackIfNoAction: fallback, canShowRestova })
  return { state: store.getState().postOnboarding, navigate, fallback }
}

test('the hub offers the actions whose flags are on', () => {
  const actions = [
    action('assetsTransfer'),
    action('buyCrypto', { featureFlagId: 'noah' }),
    action('syncAccounts', {
      featureFlagId: 'zvkTalisoSyncEntryPoints',
      featureFlagParamId: 'accounts',
    }),
    action('customImage', {
      featureFlagId: 'zvkTalisoSyncEntryPoints',
      featureFlagParamId: 'manager',
    }),
    action('restova'),
  ]
  const { state, navigate, fallback } = start(actions, false)
  expect(state).toMatchObject({
    deviceModelId: 'tavro',
    postOnboardingInProgress: true,
    actionsToComplete: ['assetsTransfer', 'syncAccounts'],
  })
  expect(navigate).toHaveBeenCalledOnce()
  expect(fallback).not.toHaveBeenCalled()
  expect(start(actions, true).state.actionsToComplete).toContain('restova')
})

test('with nothing to offer the app goes on elsewhere', () => {
  const { state, navigate, fallback } = start([action('restova')], false)
  expect(state.postOnboardingInProgress).toBe(false)
  expect(navigate).not.toHaveBeenCalled()
  expect(fallback).toHaveBeenCalledOnce()
})

test('an action is done when any source says so, and a failing check says nothing', async () => {
  const context = {
    restovaId: 'restova-prod',
    isTalisoSyncActive: true,
    accounts: [],
    productTourCompleted: false,
  }
  const failing = { getIsAlreadyCompleted: () => Promise.reject(new Error('offline')) }
  const isCompleted = (more: Partial<PostOnboardingAction>, isMarked = false) =>
    isPostOnboardingActionCompleted(action('syncAccounts', more), isMarked, context)

  await expect(isCompleted({})).resolves.toBe(false)
  await expect(isCompleted(failing)).resolves.toBe(false)
  await expect(isCompleted(failing, true)).resolves.toBe(true)
  await expect(
    isCompleted({ ...failing, getIsAlreadyCompletedByState: state => state.isTalisoSyncActive }),
  ).resolves.toBe(true)
})

test('the onboarding date survives storage', () => {
  const onboardingDate = new Date('2026-03-10T23:30:00Z')
  const stored = JSON.parse(JSON.stringify({ onboardingDate }))
  const state = postOnboarding.reducer(undefined, importPostOnboardingState(stored))
  expect(onboardingDateSelector({ postOnboarding: state })).toEqual(onboardingDate)
})

test('links of the backup service lead to pages of the app', () => {
  const flag = {
    enabled: true,
    params: {
      restovaId: 'restova-stg',
      onboardingCompleted: {
        upsellURI: 'talisokova://restova/restova-prod?redirectTo=upsell&campaign=restova-launch',
      },
    },
  }
  expect(useRestovaUpsellUri(flag)).toBe(
    '/restova/restova-stg?redirectTo=upsell&campaign=restova-launch',
  )
  expect(useRestovaUpsellUri(flag, 'restore')).toBeUndefined()
  expect(useRestovaUpsellUri({ ...flag, enabled: false })).toBeUndefined()
  expect(useRestovaDeeplink(flag, { redirectTo: 'resumeActivate', source: 'banner' })).toBe(
    '/restova/restova-stg?redirectTo=resumeActivate&source=banner',
  )
  expect(isFeatureSupportedOnDevice(flag, 'pelloA')).toBe(false)
  expect(isFeatureSupportedOnDevice(flag, 'pelloB')).toBe(true)
})
