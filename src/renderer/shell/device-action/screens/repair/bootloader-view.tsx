import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'

/** The repair begins on a click: one that begins by itself would come back each time it is left. */
export function BootloaderView({ onRepair }: { onRepair(): void }) {
  const { t } = useTranslation()
  return (
    <ErrorBody
      Icon={uiIcons.WarningMedium}
      title={t('settings.repairDevice.needed')}
      description={t('settings.repairDevice.desc')}
      buttons={
        <ActionButton size="sm" onClick={onRepair}>
          {t('settings.repairDevice.start')}
        </ActionButton>
      }
    />
  )
}
