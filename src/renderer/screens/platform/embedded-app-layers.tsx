import { useEffect } from 'react'
import { AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { KfbInfoDialog } from '#design/wallet/trade-dialog/kfb-info-dialog.tsx'
import { ActionDialog } from '#renderer/screens/platform/questions/action-dialog.tsx'
import { kfbInfoDialogSelector } from '#renderer/screens/platform/questions/app-requests.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AppModalDialog } from './drawer/app-modal-dialog.tsx'
import { PlatformAppDrawer } from './drawer/platform-app-drawer.tsx'
import { listenToDomainCheckViolations } from './web-view/domain-check-reports.ts'

/** What embedded apps have the wallet show over any screen. Mounted once, beside the screens. */
export default function EmbeddedAppLayers() {
  const info = useAppSelector(kfbInfoDialogSelector)
  useEffect(() => listenToDomainCheckViolations(), [])
  return (
    <>
      <PlatformAppDrawer />
      <AppModalDialog />
      <ActionDialog />
      <AskerProvider asker={info?.asker}>
        <KfbInfoDialog />
      </AskerProvider>
    </>
  )
}
