import { useMemo } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { CompletionContext } from '#core/post-onboarding/post-onboarding.ts'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { DEFAULT_RESTOVA_APP_ID } from '#renderer/shell/restova/restova-values.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { productTourCompletedSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What tells that the user has done a step already, on another way. */
export function usePostOnboardingCompletionContext(): CompletionContext {
  const isTalisoSyncActive = useAppSelector(state => Boolean(trustchainSelector(state)?.rootId))
  const accounts = useAppSelector(accountsSelector)
  const productTourCompleted = useAppSelector(productTourCompletedSelector)
  const restovaId = useFeature('restovaServicesDesktop').params?.restovaId ?? DEFAULT_RESTOVA_APP_ID
  return useMemo(
    () => ({ isTalisoSyncActive, accounts, restovaId, productTourCompleted }),
    [isTalisoSyncActive, accounts, restovaId, productTourCompleted],
  )
}
