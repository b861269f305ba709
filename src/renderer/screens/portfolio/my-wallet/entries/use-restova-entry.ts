import { useLocation, useNavigate } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useRestovaUpsellUri } from '#core/post-onboarding/use-restova-links.ts'
import { hasOnlyPelloAModels } from '#renderer/engagement/upsell/upsell-eligibility.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { setRestovaClicked } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  restovaClickedSelector,
  usedDeviceModelIdsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

/** The maker's backup service. Those who cannot use its app here learn what it is for. */
export function useRestovaEntry() {
  const restovaFeature = useFeature('restovaServicesDesktop')
  const { enabled, params } = restovaFeature
  const homePath = useRestovaUpsellUri(restovaFeature, 'home')
  const hasClickedRestova = useAppSelector(restovaClickedSelector)
  const modelIds = useAppSelector(usedDeviceModelIdsSelector)
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const { pathname, search } = useLocation()

  function markRestovaSeen() {
    if (!hasClickedRestova) dispatch(setRestovaClicked(true))
  }

  function openRestova() {
    markRestovaSeen()
    if (!enabled) return
    const isOpenToAll = Boolean(params?.openRestovaFromSidebar && params.restovaId)
    if (homePath && (isOpenToAll || hasOnlyPelloAModels(modelIds)))
      void navigate(homePath, { state: { from: { pathname, search } } })
    else dispatch(openModal('MODAL_RESTOVA_DISCOVER'))
  }

  return { restovaFeature, hasClickedRestova, markRestovaSeen, openRestova }
}
