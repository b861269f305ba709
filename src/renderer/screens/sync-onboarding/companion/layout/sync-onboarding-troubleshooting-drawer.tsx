import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { ONBOARDING_ANALYTICS_FLOW as flow } from '#renderer/screens/onboarding/container/onboarding-context.ts'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

type Props = { onClose(): void; lastKnownDeviceId: DeviceModelId }

const root = 'syncOnboarding.manual.troubleshootingDrawer'

export function SyncOnboardingTroubleshootingDrawer({ onClose, lastKnownDeviceId }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  function fix() {
    const page = 'drawer troubleshoot USB connection'
    void track('button_clicked2', { button: 'fix it', page, flow })
    void navigate('/USBTroubleshooting')
  }
  return (
    <div className="my-auto flex flex-col items-center gap-24 p-40">
      <TrackPage
        category="drawer troubleshoot USB connection"
        type="drawer"
        flow={flow}
        error="troubleshoot USB connection"
        refreshSource={false}
      />
      <DevicePrompt
        modelId={lastKnownDeviceId}
        action="plugAndPinCode"
        title={t(`${root}.title`)}
        description={t(`${root}.description`)}
      />
      <ActionButton isFull size="lg" onClick={fix}>
        {t(`${root}.fixButton`)}
      </ActionButton>
      <Link appearance="gray" onClick={onClose}>
        {t(`${root}.closeButton`)}
      </Link>
    </div>
  )
}
