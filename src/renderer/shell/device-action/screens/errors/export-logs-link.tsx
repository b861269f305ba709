import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Download } from '#design/norva/icons/icon-set.tsx'
import { ExportLogsButton } from '#design/wallet/export-logs/export-logs-button.tsx'

/** For errors that only support can explain. */
export function ExportLogsLink() {
  const { t } = useTranslation()
  return (
    <ExportLogsButton
      customComponent={exportLogs => (
        <ActionButton size="sm" appearance="gray" icon={Download} onClick={() => void exportLogs()}>
          {t('settings.exportLogs.title')}
        </ActionButton>
      )}
    />
  )
}
