import { useState } from 'react'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { DeviceActionResultFrame } from '#design/older/steps/device-action-result-frame.tsx'
import { StepConnectDevice } from '#renderer/screens/classic-send/device/step-connect-device.tsx'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import type { StakingStepProps } from './staking-flow.ts'

/** Has the device sign as soon as there is something that it can sign. */
export function StakingDevice(props: StakingStepProps) {
  const { status, bridgePending, text } = props
  const [error] = Object.values(status.errors)
  // Once the device was asked it stays so: drawn anew, it would be asked to sign once more.
  const [isAsked, setAsked] = useState(false)
  if (!isAsked && !bridgePending && !error) setAsked(true)

  if (isAsked)
    return (
      <StepConnectDevice
        {...props}
        analyticsPropertyFlow="stake"
        location={AnalyticsFlowLocation.stake}
      />
    )
  if (error && !bridgePending) return <ErrorDisplay error={error} />
  return <DeviceActionResultFrame>{text('preparingTransaction')}</DeviceActionResultFrame>
}
