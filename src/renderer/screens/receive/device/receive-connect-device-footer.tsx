import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { getReceiveFlowCategory } from '../dialog/receive-steps.ts'

export type ReceiveConnectDeviceFooterProps = {
  /** The user goes on without a device, which then cannot confirm the address. */
  onSkipConfirm(): void
  eventType?: string | undefined
  currencyName?: string | undefined
  /** An embedded app wants the address, to send there what the user buys. */
  isBuying?: boolean
}

export function ReceiveConnectDeviceFooter(props: ReceiveConnectDeviceFooterProps) {
  const { onSkipConfirm, eventType, currencyName, isBuying = false } = props
  const { t } = useTranslation()
  return (
    <>
      <TrackPage
        category={isBuying ? 'Buy Flow' : getReceiveFlowCategory(eventType)}
        name={isBuying ? 'Step 1' : 'Step 2'}
        currencyName={currencyName}
      />
      <StepButton
        isSecondary
        event={`${isBuying ? 'Buy' : 'Receive'} Flow Without Device Clicked`}
        data-testid="receive-connect-device-skip-device-button"
        onClick={onSkipConfirm}
      >
        {t('receive.steps.connectDevice.withoutDevice')}
      </StepButton>
    </>
  )
}
