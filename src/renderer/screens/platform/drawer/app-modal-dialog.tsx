import { useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { kovaAppModalSelector } from '#renderer/screens/platform/questions/app-requests.slice.ts'
import {
  languageSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { dismissModalRequest } from '#wallet-api/custom/app-modal.ts'
import type { KovaAppModalRequest } from '#wallet-api/custom/app-modal-handlers.ts'
import { applyCustomDappUrl } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useFindManifest } from '../manifests/manifest-providers.tsx'
import { describeAsker } from '../questions/open-for-app.ts'
import { useAppHandlers } from '../questions/use-app-handlers.ts'
import { EmbeddedAppWebview } from '../web-view/embedded-app-webview.tsx'

/** Another page of the app that asked for it. The app gets what this page answers. */
export function AppModalDialog() {
  const { t } = useTranslation()
  const request = useAppSelector(kovaAppModalSelector)
  const manifest = useFindManifest()(request?.manifestId ?? '')
  const asker = useMemo(() => manifest && describeAsker(manifest), [manifest])
  const leave = () => request && dismissModalRequest(request.requestId)
  return (
    <AskerProvider asker={asker}>
      <Dialog open={request !== null} onOpenChange={leave}>
        <DialogContent aria-describedby={undefined} className="h-560 pb-0">
          <DialogHeader
            title={request?.title ?? manifest?.name ?? t('platform.app.modal')}
            description={request?.description}
            onClose={leave}
          />
          <div className="min-h-0 grow">
            {request && manifest && <ModalPage request={request} manifest={manifest} />}
          </div>
        </DialogContent>
      </Dialog>
    </AskerProvider>
  )
}

type Props = { request: KovaAppModalRequest; manifest: KovaAppManifest }

function ModalPage({ request: { requestId, path, useCase }, manifest }: Props) {
  const customHandlers = useAppHandlers(manifest)
  const theme = useAppSelector(themeSelector) ?? 'light'
  const lang = useAppSelector(languageSelector)
  const address = URL.canParse(path, manifest.url) ? new URL(path, manifest.url).href : undefined
  return (
    <EmbeddedAppWebview
      key={requestId}
      manifest={applyCustomDappUrl(manifest, address)}
      inputs={{ theme, lang, requestId, useCase }}
      customHandlers={customHandlers}
    />
  )
}
