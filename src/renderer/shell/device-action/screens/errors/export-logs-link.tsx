import { useTranslation } from '#core/display/use-translation.ts'
import { ExportLogsButton } from '#design/components/export-logs/export-logs-button.tsx'
import { UiButton } from '#design/themed-kit/elements/ui-button.tsx'
import { uiIcons } from '#design/themed-kit/icons/ui-icons.ts'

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
