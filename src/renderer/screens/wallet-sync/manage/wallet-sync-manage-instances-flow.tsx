import { useState } from 'react'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { type FlowViewProps, useGoBack } from '../flows/flow-view.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { DeviceStep } from '../pieces/device-step.tsx'
import { StepPage } from '../pieces/step-page.tsx'
import { DeleteInstanceWithTrustchainStep } from './delete-instance-with-trustchain-step.tsx'
import {
  InstanceDeletedStep,
  InstanceErrorDeletionStep,
  InstanceErrorStep,
} from './instance-ends.tsx'
import { ManageInstancesStep } from './manage-instances-step.tsx'

type Choice = { instance: TrustchainMember | null; listed: TrustchainMember[] }

export function WalletSyncManageInstancesFlow({ ref }: Pick<FlowViewProps, 'ref'>) {
  const { currentStep, ...flows } = useWalletSyncFlows()
  const [{ instance, listed }, choose] = useState<Choice>({ instance: null, listed: [] })
  const [device, setDevice] = useState<Device | null>(null)
  useGoBack(ref, () => {
    if (currentStep === 'SynchronizedInstances') flows.goToWelcomeScreenWalletSync()
    else flows.goToPreviousScene()
  })

  function drawStep() {
    switch (currentStep) {
      case 'DeviceActionInstance':
        return (
          <DeviceStep
            goNext={device => {
              setDevice(device)
              flows.goToNextScene()
            }}
          />
        )
      case 'DeleteInstanceWithTrustChain':
        return (
          <DeleteInstanceWithTrustchainStep instance={instance} listed={listed} device={device} />
        )
      case 'InstanceSuccesfullyDeleted':
        return <InstanceDeletedStep instance={instance} />
      case 'InstanceErrorDeletion':
        return <InstanceErrorDeletionStep instance={instance} />
      case 'UnsecuredTaliso':
        return <InstanceErrorStep error="unsecured" />
      case 'AutoRemoveInstance':
        return <InstanceErrorStep error="auto-remove" />
    }
  }

  const step = drawStep()
  if (step) return <StepPage isCentered>{step}</StepPage>
  return (
    <StepPage>
      <ManageInstancesStep
        goToDeleteInstance={(instance, listed) => {
          choose({ instance, listed })
          flows.goToNextScene()
        }}
      />
    </StepPage>
  )
}
