import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useIsTimeOver } from './use-is-time-over.ts'

/** In milliseconds. Most devices have answered by then. */
const PATIENCE = 8000

type Props = { appearsAfterDelay?: number | undefined }

/** For users whose device is connected and yet not seen. */
export function ConnectTroubleshootingHint({ appearsAfterDelay = PATIENCE }: Props) {
  const { t } = useTranslation()
  const isShown = useIsTimeOver(appearsAfterDelay)
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('connectTroubleshooting'))
  const openUsbHelp = useWayTo('/USBTroubleshooting')
  const openHelp = helpUrl ? () => openURL(helpUrl) : openUsbHelp
  if (!isShown) return null
  return (
    <div className="flex w-400 max-w-full animate-fade-in items-center justify-between gap-12 rounded-md bg-surface p-12 text-start">
      <p className="body-3 text-muted">{t('connectTroubleshooting.desc')}</p>
      {openHelp && (
        <ActionButton size="sm" appearance="gray" onClick={openHelp}>
          {t('connectTroubleshooting.cta')}
        </ActionButton>
      )}
    </div>
  )
}
