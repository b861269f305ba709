import { useState } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type FlowViewProps, useGoBack } from '../flows/flow-view.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import { DeviceStep } from '../pieces/device-step.tsx'
import { StepPage } from '../pieces/step-page.tsx'
import { ActivationFinalStep, SynchronizationErrorStep } from './activation-ends.tsx'
import { ActivationIntro, ActivationIntroModal } from './activation-intro.tsx'
import { ActivationLoadingStep } from './activation-loading-step.tsx'
import { CreateOrSynchronizeTrustchainStep } from './create-or-synchronize-trustchain-step.tsx'

export function WalletSyncActivationFlow({ sourcePage, ref }: FlowViewProps) {
  const { currentStep, ...flows } = useWalletSyncFlows()
  const [device, setDevice] = useState<Device | null>(null)
  useGoBack(ref, () => {
    if (currentStep === 'CreateOrSynchronize') flows.goToWelcomeScreenWalletSync()
    else flows.goToPreviousScene()
  })

  switch (currentStep) {
    case 'DeviceAction':
      return (
        <StepPage isCentered>
          <DeviceStep
            goNext={device => {
              setDevice(device)
              flows.goTo({ flow: 'Activation', step: 'CreateOrSynchronizeTrustChain' })
            }}
          />
        </StepPage>
      )
    case 'CreateOrSynchronizeTrustChain':
      return (
        <StepPage isCentered>
          <CreateOrSynchronizeTrustchainStep device={device} sourcePage={sourcePage} />
        </StepPage>
      )
    case 'ActivationLoading':
      return <ActivationLoadingStep />
    case 'ActivationFinal':
      return (
        <StepPage isCentered>
          <ActivationFinalStep isNewBackup sourcePage={sourcePage} />
        </StepPage>
      )
    case 'SynchronizationFinal':
      return (
        <StepPage isCentered>
          <ActivationFinalStep isNewBackup={false} />
        </StepPage>
      )
    case 'SynchronizationError':
      return (
        <StepPage isCentered>
          <SynchronizationErrorStep />
        </StepPage>
      )
    default:
      return <Welcome sourcePage={sourcePage} />
  }
}

function Welcome({ sourcePage }: Pick<FlowViewProps, 'sourcePage'>) {
  const { goTo, goToNextScene } = useWalletSyncFlows()
  const { onClickTrack, flow } = useWalletSyncAnalytics()
  const hasTrustchain = useAppSelector(state => Boolean(trustchainSelector(state)?.rootId))
  const isNewer = useFeature('zvwTalisoSyncOptimisation').enabled
  const isCompact = isNewer || sourcePage === AnalyticsPage.SettingsGeneral

  function turnOn() {
    goToNextScene()
    onClickTrack({ button: 'Turn on Taliso Sync', page: AnalyticsPage.Activation, flow })
  }
  function sync() {
    goTo({ flow: 'Synchronize', step: 'SynchronizeMode' })
    onClickTrack({ button: 'I already turned it on', page: AnalyticsPage.Activation, flow })
  }
  return isCompact ? (
    <StepPage>
      <ActivationIntroModal
        goToCreateBackup={hasTrustchain ? turnOn : sync}
        goToSync={sync}
        sourcePage={sourcePage}
      />
    </StepPage>
  ) : (
    <StepPage isCentered>
      <ActivationIntro goToCreateBackup={turnOn} goToSync={sync} sourcePage={sourcePage} />
    </StepPage>
  )
}
