import { useTranslation } from '#core/display/use-translation.ts'
import { TopBarActionButton } from '#design/norva/controls/top-bar-action-button.tsx'
import { Download, Refresh, Warning } from '#design/norva/icons/icon-set.tsx'
import { useUpdaterBanner } from '#renderer/shell/notices/updater/use-updater-banner.ts'

const looks = {
  'check-success': { icon: Refresh, cta: 'updater.install', appearance: 'accent' },
  error: { icon: Warning, cta: 'updater.download', appearance: 'gray' },
  underWay: { icon: Download, cta: 'topBar.updater.progress', appearance: 'no-background' },
} as const

/** A new version on its way, and what the user can do about it. */
export function UpdaterButton() {
  const { t } = useTranslation()
  const { context, isTopBarVisible, getActionHandler } = useUpdaterBanner()
  if (!context || !isTopBarVisible) return null
  const { status, downloadProgress: progress } = context
  const { icon, cta, appearance } = looks[status as keyof typeof looks] ?? looks.underWay
  const onClick = getActionHandler(status)
  if (status === 'error' && !onClick) return null
  return (
    <TopBarActionButton
      label="update"
      icon={icon}
      cta={t(cta, { progress })}
      appearance={appearance}
      isInteractive={onClick !== undefined}
      onClick={() => onClick?.()}
    />
  )
}
