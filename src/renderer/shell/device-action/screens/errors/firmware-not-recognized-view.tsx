import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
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
            <ActionButton size="sm" appearance="gray" onClick={() => onRetry()}>
              {t('common.retry')}
            </ActionButton>
          )}
          {openSettings && (
            <ActionButton size="sm" onClick={() => openSettings()}>
              {t('errors.FirmwareNotRecognized.goToSettingsCTA')}
            </ActionButton>
          )}
        </>
      }
    />
  )
}
