import { useTranslation } from '#core/display/use-translation.ts'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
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
          <UiButton onClick={() => onOpenManager()}>{t('DeviceAction.openManager')}</UiButton>
        )
      }
    />
  )
}
