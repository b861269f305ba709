import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Where the portfolio does not offer the set-up by itself, the wallet starts with it. */
export function useOnboardingAtFirstStart(): void {
  const { shouldUseLazyOnboarding } = useWallet40Flags('desktop')
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const begin = useEffectEvent(() => {
    if (isOnboarded || shouldUseLazyOnboarding || pathname !== '/') return
    void navigate('/onboarding', { replace: true })
  })
  useEffect(() => begin(), [])
}
