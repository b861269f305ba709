import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isOnboardingReceiveFlowSelector } from '#renderer/shell/store/onboarding.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { ReceiveFlow } from '../dialog/receive-steps.ts'
import { isStakingSuggestionHidden } from './staking-preference.ts'

/** Coins that have just arrived could earn something, unless the user expects a token. */
export function useHasStakingSuggestion({ account, token }: ReceiveFlow): boolean {
  const feature = useFeature('receiveStakingFlowConfigDesktop')
  const isOnboarding = useAppSelector(isOnboardingReceiveFlowSelector)
  if (!feature?.enabled || isOnboarding || token || account?.type !== 'Account') return false
  const { id } = account.currency
  return !!feature.params?.[id] && !isStakingSuggestionHidden(id)
}
