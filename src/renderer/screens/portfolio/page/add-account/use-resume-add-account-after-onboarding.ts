import { useEffect, useEffectEvent } from 'react'
import { usePostOnboardingRedirectChoice } from '#renderer/screens/post-onboarding/use-post-onboarding-redirect-choice.ts'
import {
  setShouldResumeAddAccountAfterOnboarding,
  shouldResumeAddAccountAfterOnboardingSelector,
} from '#renderer/shell/store/onboarding.slice.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useOpenAddAccount } from './use-open-add-account.ts'

/** Someone without a device wanted to add an account, and has now set up a device. */
export function useResumeAddAccountAfterOnboarding(): void {
  const dispatch = useAppDispatch()
  const openAddAccount = useOpenAddAccount()
  const isWanted = useAppSelector(shouldResumeAddAccountAfterOnboardingSelector)
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const redirect = usePostOnboardingRedirectChoice()
  const isDue =
    isWanted &&
    isOnboarded &&
    !redirect.shouldRedirectToRestovaUpsell &&
    !redirect.shouldRedirectToPostOnboarding

  const resume = useEffectEvent(() => {
    dispatch(setShouldResumeAddAccountAfterOnboarding(false))
    openAddAccount()
  })
  useEffect(() => {
    if (isDue) resume()
  }, [isDue])
}
