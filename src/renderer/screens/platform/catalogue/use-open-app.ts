import { useNavigate } from 'react-router'
import { dismissedDisclaimersSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { openPlatformAppDisclaimerDrawer } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PLATFORM_CONSTANTS } from '#wallet-api/manifests/platform-constants.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

const disclaimerId = PLATFORM_CONSTANTS.DISCLAIMER_ID
const MAKER = 'taliso'

/** Opens an app, once the user knows that others have made it. */
export function useOpenApp(): (manifest: KovaAppManifest) => void {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const isDismissed = useAppSelector(dismissedDisclaimersSelector).includes(disclaimerId)
  return manifest => {
    const next = () => void navigate(`/platform/${encodeURIComponent(manifest.id)}`)
    if (isDismissed || manifest.author === MAKER) next()
    else dispatch(openPlatformAppDisclaimerDrawer({ manifest, disclaimerId, next }))
  }
}
