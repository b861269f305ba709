import { track } from '#core/analytics/track.ts'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'
import { useContactSupport } from './use-contact-support.ts'

export function CounterfeitDeviceView({ device }: Pick<ErrorScreenProps, 'device'>) {
  const { t } = useTranslation()
  const contactSupport = useContactSupport()
  const productName = device ? getDeviceModel(device.modelId).productName : t('DeviceAction.device')

  function ask() {
    void track('button_clicked', { button: 'Contacting support about non genuine device' })
    contactSupport?.()
  }

  return (
    <div id="error-counterfeit-device">
      <ErrorBody
        Icon={uiIcons.WarningMedium}
        title={t('errors.CounterfeitDevice.title', { productName })}
        description={t('errors.CounterfeitDevice.description')}
        buttons={
          contactSupport && (
            <ActionButton size="sm" icon={ExternalLink} onClick={ask}>
              {t('errors.CounterfeitDevice.contactSupportCTA')}
            </ActionButton>
          )
        }
      />
    </div>
  )
}
