import { TrackPage } from '#core/analytics/track-components.tsx'
import { StepConnectDevice, type StepConnectDeviceProps } from './step-connect-device.tsx'

export type SendDeviceStepProps = StepConnectDeviceProps & { currencyName?: string | undefined }

export const SendDeviceStep = ({ currencyName, ...props }: SendDeviceStepProps) => (
  <>
    <TrackPage category="Send Flow" name="Step ConnectDevice" currencyName={currencyName} />
    <StepConnectDevice {...props} />
  </>
)
