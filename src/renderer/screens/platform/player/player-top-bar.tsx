import { type RefObject, useId } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Switch } from '#design/norva/controls/switch.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import {
  ArrowLeft,
  ArrowRight,
  Close,
  Information,
  Refresh,
  Tools,
} from '#design/norva/icons/icon-set.tsx'
import { PlatformAppIcon } from '#design/wallet/currency/platform-app-icon.tsx'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { openPlatformAppInfoDrawer } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { DappAccountButton } from '../dapp/dapp-account-button.tsx'
import type { WebviewApi } from '../web-view/webview-api.ts'
import type { useMobileView } from './use-mobile-view.ts'

export type TopBarConfig = {
  /** Of the page, in place of the app's name. */
  title?: string
  /** Off where the page has a button of its own for it. */
  shouldDisplayReload?: boolean
  shouldDisplayName?: boolean
  shouldDisplayInfo?: boolean
  shouldDisplayClose?: boolean
  /** Back and forth between the pages of the app. */
  shouldDisplayNavigation?: boolean
}

type Props = TopBarConfig &
  ReturnType<typeof useMobileView> & {
    manifest: KovaAppManifest
    onClose: (() => void) | undefined
    webview: RefObject<WebviewApi | null>
  }

export function PlayerTopBar({
  title,
  shouldDisplayReload = true,
  shouldDisplayName = true,
  shouldDisplayInfo = true,
  shouldDisplayClose = true,
  shouldDisplayNavigation = false,
  ...props
}: Props) {
  const { manifest, onClose, webview } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isDeveloper = useAppSelector(developerModeSelector)
  const button = { appearance: 'no-background', size: 'sm', tooltip: true } as const
  const hasClose = shouldDisplayClose && onClose !== undefined
  const hasTools = isDeveloper || shouldDisplayReload || shouldDisplayInfo || hasClose
  const hasContent = title || shouldDisplayName || shouldDisplayNavigation || manifest.dapp
  if (!hasTools && !hasContent) return null
  return (
    // The title stands where that of any page does.
    <div className={cn('flex h-56 shrink-0 items-center gap-8 px-24', title && 'h-72 pe-[34px]')}>
      {title && <h1 className="me-8 heading-4-semi-bold text-base">{title}</h1>}
      {!title && !shouldDisplayName && <h1 className="sr-only">{manifest.name}</h1>}
      {shouldDisplayName && (
        <div className="me-8 flex min-w-0 items-center gap-12">
          <PlatformAppIcon size={24} name={manifest.name} icon={manifest.icon} />
          <h1 className="truncate body-1-semi-bold text-base">{manifest.name}</h1>
        </div>
      )}
      {shouldDisplayNavigation && (
        <>
          <IconButton
            {...button}
            icon={ArrowLeft}
            aria-label={t('common.back')}
            onClick={() => history.back()}
          />
          <IconButton
            {...button}
            icon={ArrowRight}
            aria-label={t('webview.forward')}
            onClick={() => history.forward()}
          />
        </>
      )}
      {isDeveloper && <DeveloperTools {...props} />}
      <div className="ms-auto flex items-center gap-8">
        {manifest.dapp && <DappAccountButton manifest={manifest} />}
        {shouldDisplayReload && <ReloadButton webview={webview} />}
        {shouldDisplayInfo && (
          <IconButton
            {...button}
            icon={Information}
            aria-label={t('platform.app.informations.title')}
            onClick={() => dispatch(openPlatformAppInfoDrawer({ manifest }))}
          />
        )}
        {hasClose && (
          <IconButton
            {...button}
            icon={Close}
            aria-label={t('common.close')}
            onClick={() => onClose()}
          />
        )}
      </div>
    </div>
  )
}

export function ReloadButton({ webview }: Pick<Props, 'webview'>) {
  const { t } = useTranslation()
  return (
    <IconButton
      appearance="no-background"
      size="sm"
      tooltip
      icon={Refresh}
      aria-label={t('webview.reload')}
      onClick={() => webview.current?.reload()}
    />
  )
}

export function DeveloperTools({
  webview,
  mobileView,
  setMobileView,
}: Pick<Props, 'webview' | 'mobileView' | 'setMobileView'>) {
  const { t } = useTranslation()
  const switchId = useId()
  return (
    <>
      <IconButton
        appearance="no-background"
        size="sm"
        icon={Tools}
        aria-label={t('webview.devTools')}
        onClick={() => webview.current?.openDevTools()}
      />
      <label
        htmlFor={switchId}
        className="flex cursor-pointer items-center gap-8 body-3 text-muted"
      >
        <Switch
          id={switchId}
          size="sm"
          selected={mobileView.display}
          onChange={display => setMobileView({ ...mobileView, display })}
        />
        {t('webview.mobileView')}
      </label>
    </>
  )
}
