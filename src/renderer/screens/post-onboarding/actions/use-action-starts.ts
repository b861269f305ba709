import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useCompletePostOnboardingAction } from '#core/post-onboarding/use-complete-post-onboarding-action.ts'
import { usePostOnboardingStatus } from '#core/post-onboarding/use-post-onboarding.tsx'
import { useRestovaUpsellUri } from '#core/post-onboarding/use-restova-links.ts'
import { openProductTour } from '#renderer/engagement/tours/open-product-tour.ts'
import { useWalletSyncDrawer } from '#renderer/screens/wallet-sync/flows/use-wallet-sync-drawer.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { ActionStarts } from './post-onboarding-actions.ts'

const CustomLockScreenDrawer = lazyPart(async () => ({
  default: (await import('#renderer/screens/custom-lock-screen/custom-lock-screen-drawer.tsx'))
    .CustomLockScreenDrawer,
}))

/** Where each action leads. One whose page does not exist is missing, and is then not offered. */
export function useActionStarts(): ActionStarts {
  const dispatch = useAppDispatch()
  const { deviceModelId } = usePostOnboardingStatus()
  const complete = useCompletePostOnboardingAction()
  const { openDrawer } = useWalletSyncDrawer()
  const openRestova = useWayTo(useRestovaUpsellUri(useFeature('restovaServicesDesktop')))
  return {
    assetsTransfer: () => dispatch(openModal('MODAL_RECEIVE', undefined)),
    syncAccounts: () => openDrawer(),
    customImage: () => {
      if (!deviceModelId || !isCustomLockScreenSupported(deviceModelId)) return
      setDrawer(
        CustomLockScreenDrawer,
        {
          deviceModelId,
          setHasCustomLockScreen: hasPicture => hasPicture && complete('customImage'),
        },
        { preventBackdropClick: true },
      )
    },
    discoverWallet: () => dispatch(openProductTour()),
    ...(openRestova && { restova: openRestova }),
  }
}
