import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { FirmwareStepLayout } from '../firmware-step-layout.tsx'

type Props = { deviceModelId: DeviceModelId; onContinue(): void; onCancel(): void }

/** The update erases the keys on the device: whoever has no copy of them must not go on. */
export function ResetInstructionsStep({ deviceModelId, onContinue, onCancel }: Props) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <FirmwareStepLayout
      onCancel={onCancel}
      onContinue={onContinue}
      continueLabel={t('manager.firmware.reset.confirm')}
    >
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: Warning, appearance: 'warning' }}
        title={t('manager.firmware.reset.title', { productName })}
        description={t('manager.firmware.reset.description')}
      />
    </FirmwareStepLayout>
  )
}
