import { useEffect, useEffectEvent } from 'react'
import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { log } from '#core/log/log.ts'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { FirmwareStepLayout } from './firmware-step-layout.tsx'

type Props = {
  deviceModelId: DeviceModelId
  appsToBeReinstalled: boolean
  onDrawerClose(appsToBeReinstalled: boolean): void
  setFirmwareUpdateCompleted?: ((isCompleted: boolean) => void) | undefined
  /** In place of the usual button. */
  finalStepSuccessButtonLabel?: string | undefined
  finalStepSuccessButtonOnClick?: (() => void) | undefined
}

export function FirmwareUpdateSuccessStep(props: Props) {
  const { deviceModelId, appsToBeReinstalled, finalStepSuccessButtonOnClick } = props
  const { t } = useTranslation()
  const complete = useEffectEvent(() => props.setFirmwareUpdateCompleted?.(true))
  useEffect(() => {
    complete()
    return () => log('firmware-record-end')
  }, [])

  const { productName: deviceName } = getDeviceModel(deviceModelId)
  const usualLabel = `manager.modal.${appsToBeReinstalled ? 'sucessCTAApps' : 'SuccessCTANoApps'}`
  return (
    <FirmwareStepLayout
      continueLabel={props.finalStepSuccessButtonLabel ?? t(usualLabel)}
      onContinue={finalStepSuccessButtonOnClick ?? (() => props.onDrawerClose(appsToBeReinstalled))}
    >
      <TrackPage category="Manager" name="FirmwareConfirmation" />
      <Track event="FirmwareUpdatedClose" onUnmount />
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: CheckmarkCircle, appearance: 'success' }}
        title={t(`manager.modal.successTitle${appsToBeReinstalled ? 'Apps' : ''}`, { deviceName })}
        description={appsToBeReinstalled && t('manager.modal.successSubtitleApps')}
      />
    </FirmwareStepLayout>
  )
}
