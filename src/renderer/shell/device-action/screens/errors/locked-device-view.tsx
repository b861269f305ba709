import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'

type Props = Pick<ErrorScreenProps, 'device' | 'list' | 'onRetry' | 'inlineRetry'>

export function LockedDeviceView({ device, list, onRetry, inlineRetry }: Props) {
  const { t } = useTranslation()
  return (
    <div id="error-locked-device">
      <ErrorBody
        Icon={uiIcons.LockMedium}
        title={t('errors.LockedDeviceError.title')}
        description={
          device
            ? t('errors.LockedDeviceError.descriptionWithProductName', {
                productName: getDeviceModel(device.modelId).productName,
              })
            : t('errors.LockedDeviceError.description')
        }
        list={list}
        buttons={
          onRetry &&
          inlineRetry && (
            <ActionButton size="sm" onClick={() => onRetry()}>
              {t('common.retry')}
            </ActionButton>
          )
        }
      />
    </div>
  )
}
