import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'

type Props = {
  deviceModelId: DeviceModelId
  /** The check goes on. */
  onClose(): void
  onClickExit(): void
}

const drawer = 'Software check exit warning'
const root = 'syncOnboarding.manual.softwareCheckContent.exitWarningDrawer'

export function SoftwareCheckExitWarningDrawer({ deviceModelId, onClose, onClickExit }: Props) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(deviceModelId)
  const press = (button: string, leave: () => void) => () => {
    void track('button_clicked2', { button, drawer })
    leave()
  }
  return (
    <FirmwareStepLayout
      cancelLabel={t(`${root}.cancelCheckCTA`)}
      onCancel={press('Cancel check', onClickExit)}
      continueLabel={t(`${root}.resumeCheckCTA`)}
      onContinue={press('Resume check', onClose)}
    >
      <TrackPage category={drawer} type="drawer" refreshSource={false} />
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: Warning, appearance: 'warning' }}
        title={t(`${root}.title`, { productName })}
        description={t(`${root}.description`, { productName })}
      />
    </FirmwareStepLayout>
  )
}
