import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useUpdaterBanner } from './use-updater-banner.ts'

type StatusTexts = { title: string; description?: string; action?: string }

/** By status; while the update comes in, its progress stands here. */
const texts: Partial<Record<string, StatusTexts>> = {
  'check-success': { title: 'updater.ready', action: 'updater.install' },
  error: {
    title: 'updater.failed',
    description: 'updater.failedHint',
    action: 'updater.download',
  },
}
const underWay: StatusTexts = { title: 'updater.downloading' }

export function UpdaterBanner() {
  const { t } = useTranslation()
  const { context, isBannerVisible, getActionHandler } = useUpdaterBanner()
  if (!context || !isBannerVisible) return null
  const { status, version, downloadProgress } = context
  const { title, description, action } = texts[status] ?? underWay
  const onAction = getActionHandler(status)
  return (
    <Banner
      appearance={status === 'error' ? 'warning' : 'info'}
      title={t(title, { version, progress: downloadProgress })}
      description={description && t(description)}
      primaryAction={
        action &&
        onAction && (
          <ActionButton size="sm" onClick={onAction}>
            {t(action)}
          </ActionButton>
        )
      }
    />
  )
}
