import type { ReactNode } from 'react'
import { ActivationLoadingStep } from '../activation/activation-loading-step.tsx'
import { type FlowViewProps, useGoBack } from '../flows/flow-view.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import type { WalletSyncStep } from '../flows/wallet-sync-flows.ts'
import { StepPage } from '../pieces/step-page.tsx'
import {
  AlreadySecuredOtherSeedStep,
  AlreadySecuredSameSeedStep,
  PinCodeErrorStep,
  SynchronizedStep,
  UnbackedErrorStep,
} from './pairing-ends.tsx'
import { PinCodeStep, SynchronizeModeStep } from './pairing-steps.tsx'
import { QRCodeStep } from './qr-code-step.tsx'
import { usePairing } from './use-pairing.ts'

const ends: Partial<Record<WalletSyncStep, () => ReactNode>> = {
  Synchronized: SynchronizedStep,
  PinCodeError: PinCodeErrorStep,
  UnbackedError: UnbackedErrorStep,
  AlreadySecuredSameSeed: AlreadySecuredSameSeedStep,
  AlreadySecuredOtherSeed: AlreadySecuredOtherSeedStep,
}

export function WalletSyncSynchronizeFlow({ sourcePage, ref }: FlowViewProps) {
  const { currentStep, goTo, ...flows } = useWalletSyncFlows()
  const { onClickTrack, flow } = useWalletSyncAnalytics()
  const pairing = usePairing()
  const isStart = currentStep === 'SynchronizeMode' || currentStep === 'SynchronizeWithQRCode'
  useGoBack(ref, () => {
    if (isStart) flows.goToWelcomeScreenWalletSync()
    else flows.goToPreviousScene()
  })

  const End = ends[currentStep]
  if (End) {
    return (
      <StepPage isCentered>
        <End />
      </StepPage>
    )
  }
  if (currentStep === 'SynchronizeLoading') return <ActivationLoadingStep />
  return (
    <StepPage isCentered={currentStep === 'PinCode'}>
      {currentStep === 'PinCode' && <PinCodeStep />}
      {currentStep === 'SynchronizeWithQRCode' && (
        <QRCodeStep sourcePage={sourcePage} error={pairing.error} onRetry={pairing.retry} />
      )}
      {currentStep !== 'PinCode' && currentStep !== 'SynchronizeWithQRCode' && (
        <SynchronizeModeStep
          goToSyncWithDevice={() => {
            goTo({ flow: 'Activation', step: 'DeviceAction' })
            onClickTrack({ button: 'Use your Taliso', page: AnalyticsPage.SyncMethod, flow })
          }}
        />
      )}
    </StepPage>
  )
}
