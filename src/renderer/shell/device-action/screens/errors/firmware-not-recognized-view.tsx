import { useTranslation } from '#core/display/use-translation.ts'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'

export function FirmwareNotRecognizedView({ onRetry }: Pick<ErrorScreenProps, 'onRetry'>) {
  const { t } = useTranslation()
  const openSettings = useWayTo('/settings/experimental')
  return (
    <ErrorBody
      Icon={uiIcons.InformationMedium}
      title={t('errors.FirmwareNotRecognized.title')}
      description={t('errors.FirmwareNotRecognized.description')}
      buttons={
        <>
          {onRetry && (
            <UiButton variant="shade" onClick={() => onRetry()}>
              {t('common.retry')}
            </UiButton>
          )}
          {openSettings && (
            <UiButton onClick={() => openSettings()}>
              {t('errors.FirmwareNotRecognized.goToSettingsCTA')}
            </UiButton>
          )}
        </>
      }
    />
  )
}
