import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { getReceiveFlowCategory } from '../dialog/receive-steps.ts'

export type ReceiveConnectDeviceFooterProps = {
  /** The user goes on without a device, which then cannot confirm the address. */
  onSkipConfirm(): void
  eventType?: string | undefined
  currencyName?: string | undefined
}

export function ReceiveConnectDeviceFooter(props: ReceiveConnectDeviceFooterProps) {
  const { onSkipConfirm, eventType, currencyName } = props
  const { t } = useTranslation()
  return (
    <>
      <TrackPage
        category={getReceiveFlowCategory(eventType)}
        name="Step 2"
        currencyName={currencyName}
      />
      <StepButton
        isSecondary
        event="Receive Flow Without Device Clicked"
        data-testid="receive-connect-device-skip-device-button"
        onClick={onSkipConfirm}
      >
        {t('receive.steps.connectDevice.withoutDevice')}
      </StepButton>
    </>
  )
}
