import { useTranslation } from '#core/display/use-translation.ts'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { ExportLogsButton } from '#design/wallet/export-logs/export-logs-button.tsx'

/** For errors that only support can explain. */
export function ExportLogsLink() {
  const { t } = useTranslation()
  return (
    <ExportLogsButton
      customComponent={exportLogs => (
        <UiButton
          variant="shade"
          outline
          Icon={uiIcons.DownloadMedium}
          onClick={() => void exportLogs()}
        >
          {t('settings.exportLogs.title')}
        </UiButton>
      )}
    />
  )
}
