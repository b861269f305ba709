import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh, Warning } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { useRemoteKovaAppContext } from '#wallet-api/manifests/remote-manifests.tsx'
import { useKovaAppManifest } from '#wallet-api/manifests/use-kova-app-manifest.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { LongLoad } from '../web-view/long-load.tsx'
import { WebviewLoader } from '../web-view/webview-loader.tsx'

type Props = {
  appId: string
  customDappUrl?: string | undefined
  children(manifest: KovaAppManifest): ReactNode
}

/** For a page that is made for one app: it says so when the catalogue does not have that. */
export function AppById({ appId, customDappUrl, children }: Props) {
  const { t } = useTranslation()
  const manifest = useKovaAppManifest(appId, customDappUrl)
  const { state, updateManifests } = useRemoteKovaAppContext()
  if (manifest) return children(manifest)
  const isLoading = state.isLoading || (!state.value && !state.error)
  if (isLoading) {
    return (
      <>
        <WebviewLoader isLoading />
        <LongLoad onReload={() => void updateManifests()} />
      </>
    )
  }
  if (!state.error) {
    return (
      <MessagePage
        icon={Warning}
        title={t('errors.ServiceNotConfigured.title')}
        description={t('errors.ServiceNotConfigured.description')}
      />
    )
  }
  return (
    <MessagePage
      icon={Warning}
      title={t('webview.end.unavailable.title')}
      description={t('webview.end.unavailable.description')}
    >
      <ActionButton icon={Refresh} appearance="gray" onClick={() => void updateManifests()}>
        {t('common.tryAgain')}
      </ActionButton>
    </MessagePage>
  )
}
