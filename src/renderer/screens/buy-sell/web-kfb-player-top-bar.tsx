import type { ComponentProps } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ArrowLeft, Refresh } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { DeveloperTools } from '#renderer/screens/platform/player/player-top-bar.tsx'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = ComponentProps<typeof DeveloperTools> & {
  isOnOwnHost: boolean
  /** Where the way back leads, if the app that compares providers has sent the user here. */
  lastScreen: string | undefined
  isLoading: boolean
  onBack(): void
}

const returnLabels = new Map([
  ['compare_providers', 'common.quote'],
  ['card', 'card.backToCard'],
])

/** The app that compares providers needs none. */
export function WebKFBPlayerTopBar(props: Props) {
  const { isOnOwnHost, lastScreen, isLoading, onBack, ...tools } = props
  const { webview, mobileView, setMobileView } = tools
  const { t } = useTranslation()
  const isDeveloper = useAppSelector(developerModeSelector)
  if (isOnOwnHost && !isDeveloper) return null
  const returnLabel = returnLabels.get(lastScreen ?? '')
  const button = { appearance: 'no-background', size: 'sm' } as const
  return (
    <div className="flex h-56 shrink-0 items-center gap-8 px-24">
      {!isOnOwnHost && (
        <ActionButton {...button} icon={ArrowLeft} onClick={onBack}>
          {returnLabel
            ? t('common.backToMatchingURL', { appName: t(returnLabel) })
            : t('common.back')}
        </ActionButton>
      )}
      <ActionButton {...button} icon={Refresh} onClick={() => webview.current?.reload()}>
        {t('webview.reload')}
      </ActionButton>
      {isDeveloper && <DeveloperTools {...tools} />}
      {isDeveloper && mobileView.display && (
        <input
          aria-label={t('exchange.mobileWidth')}
          maxLength={4}
          className="w-48 rounded-xs bg-muted px-8 py-4 body-3 text-base outline-focus focus-visible:outline-2"
          value={mobileView.width}
          onChange={({ target }) => {
            const width = Number.parseInt(target.value, 10)
            setMobileView({ ...mobileView, width: width > 0 ? width : 355 })
          }}
        />
      )}
      <div className="ms-auto">{isLoading && <LoadingSpinner size={20} />}</div>
    </div>
  )
}
