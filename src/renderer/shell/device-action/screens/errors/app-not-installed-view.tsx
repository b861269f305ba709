import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'

type Props = { appNames: string[]; onOpenManager?: (() => void) | undefined }

export function AppNotInstalledView({ appNames, onOpenManager }: Props) {
  const { t } = useTranslation()
  const apps = { appName: appNames.join(', '), count: appNames.length }
  return (
    <ErrorBody
      Icon={uiIcons.InformationMedium}
      title={t('DeviceAction.appNotInstalledTitle', apps)}
      description={t('DeviceAction.appNotInstalled', apps)}
      buttons={
        onOpenManager && (
          <ActionButton size="sm" onClick={() => onOpenManager()}>
            {t('DeviceAction.openManager')}
          </ActionButton>
        )
      }
    />
  )
}
