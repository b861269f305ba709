import type { ReactNode } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { MessageToSign } from '#core/model/coin-module-descriptor.ts'
import type { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { DeviceActionErrorScreen } from '../errors/device-action-error-screen.tsx'
import { LockedDeviceView } from '../errors/locked-device-view.tsx'
import { AllowManagerView } from '../prompts/allow-manager-view.tsx'
import { ContinueOnDeviceView, OpenAppView, QuitAppView } from '../prompts/app-prompts.tsx'
import { DeviceActionLoadingScreen } from '../prompts/device-action-loading-screen.tsx'
import { InlineAppInstallView } from '../prompts/inline-app-install-view.tsx'
import { type ConnectionPatience, UnlockDeviceView } from '../prompts/unlock-device-view.tsx'
import { WaitingView } from '../prompts/waiting-view.tsx'
import { BootloaderView } from '../repair/bootloader-view.tsx'
import { RepairDeviceRunner } from '../repair/repair-device-runner.tsx'
import { SignMessageConfirm } from '../review/sign-message-confirm.tsx'
import { SimpleTransactionConfirm } from '../review/simple-transaction-confirm.tsx'
import { TransactionConfirm } from '../review/transaction-confirm.tsx'
import type { ShownRequest } from '../shown-request.ts'
import type { DeviceActionStatus, DeviceStep } from './device-step.ts'

export type StepProps = {
  status: DeviceActionStatus
  request: ShownRequest
  /** Of the pictures: the connected device's, or the one that the user mostly has. */
  modelId: DeviceModelId
  location: AnalyticsFlowLocation | undefined
  analyticsPropertyFlow: string | undefined
  patience: ConnectionPatience
  onOpenManager: ((appNames: string[]) => void) | undefined
}

export type StepViews = Record<DeviceStep, (props: StepProps) => ReactNode>

export const stepViews: StepViews = {
  repair: ({ status }) => <RepairDeviceRunner onDone={() => status.closeRepairModal?.()} />,
  error: ({ status, location, onOpenManager }) =>
    status.error && (
      <DeviceActionErrorScreen
        error={status.error}
        device={status.device}
        onRetry={status.onRetry}
        location={location}
        onOpenManager={onOpenManager}
      />
    ),
  bootloader: ({ status }) => <BootloaderView onRepair={() => status.onAutoRepair?.()} />,
  wrongDevice: ({ status }) => (
    <DeviceActionErrorScreen
      error={new WrongDeviceForAccount(undefined, { ...status.inWrongDeviceForAccount })}
      onRetry={status.onRetry}
    />
  ),
  connect: ({ status, modelId, patience }) => (
    <UnlockDeviceView
      {...patience}
      modelId={modelId}
      device={status.device}
      unresponsive={status.unresponsive}
      onRepairModal={status.onRepairModal}
    />
  ),
  locked: ({ status }) => <LockedDeviceView device={status.device} />,
  quitApp: ({ modelId }) => <QuitAppView modelId={modelId} />,
  allowManager: ({ modelId }) => <AllowManagerView modelId={modelId} />,
  installApp: ({ status, modelId, analyticsPropertyFlow }) =>
    status.installingApp && (
      <InlineAppInstallView
        {...status.installingApp}
        modelId={modelId}
        analyticsPropertyFlow={analyticsPropertyFlow}
      />
    ),
  openApp: ({ status, modelId }) => (
    <OpenAppView modelId={modelId} appName={status.requestOpenApp ?? ''} />
  ),
  signMessage: ({ status }) => (
    <SignMessageConfirm
      device={status.device}
      signMessageRequested={status.signMessageRequested as MessageToSign}
    />
  ),
  sign: SignTransaction,
  transactionChecks: ({ modelId }) => <ContinueOnDeviceView modelId={modelId} />,
  sending: Sending,
  wait: WaitingView,
}

function SignTransaction({ status: { device }, request, modelId }: StepProps) {
  const { account, parentAccount, transaction, status, manifestId, manifestName } = request
  if (!account || !transaction) return <ContinueOnDeviceView modelId={modelId} />
  const signing = { device, account, parentAccount, manifestId, manifestName }
  if (typeof transaction === 'string') {
    return <SimpleTransactionConfirm {...signing} transaction={transaction} />
  }
  return status && <TransactionConfirm {...signing} transaction={transaction} status={status} />
}

function Sending({ status }: StepProps) {
  const { t } = useTranslation()
  const percentage = Math.round((status.deviceStreamingProgress ?? 0) * 100)
  return (
    <DeviceActionLoadingScreen>
      {t('DeviceAction.sending', { percentage })}
    </DeviceActionLoadingScreen>
  )
}
