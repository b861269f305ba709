import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type Props = {
  open: boolean
  deviceModelId: DeviceModelId
  onProceed(): void
  onDismiss(): void
}

/** A device that somebody else has prepared gives them everything that is ever kept on it. */
export function CounterfeitWarningModal({ open, deviceModelId, onProceed, onDismiss }: Props) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(deviceModelId)
  const title = t('onboarding.counterfeitWarning.title', { productName })
  return (
    <Dialog open={open} onOpenChange={isOpening => !isOpening && onDismiss()}>
      <DialogContent aria-label={title} aria-describedby={undefined}>
        <DialogHeader onClose={onDismiss} />
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: ShieldCheck, appearance: 'warning' }}
            title={title}
            description={t('onboarding.counterfeitWarning.description')}
            primaryCta={{ label: t('onboarding.counterfeitWarning.proceed'), onPress: onProceed }}
            secondaryCta={{ label: t('common.back'), onPress: onDismiss }}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
