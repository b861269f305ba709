import type { ReactNode } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import type { EnsureAppReadyState } from '#device/intents/app-ready-state.ts'
import { DeprecationNotice } from '#renderer/shell/device-action/screens/deprecation/deprecation-notice.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import {
  ContinueOnDeviceState,
  DeviceAnimationPrompt,
  IntentLoadingState,
} from '../executor/device-prompts.tsx'
import { useReportedButtons } from '../executor/executor-analytics.tsx'
import { ExecutorHeaderSlot } from '../executor/executor-header.tsx'
import { AppReadyStatus } from './app-ready-status.tsx'

export type ReadyingDevice = { modelId: DeviceModelId; name: string; productName: string }

export type EnsureAppReadyStateViewProps = {
  state: EnsureAppReadyState
  device: ReadyingDevice
  onCancel(): void
}

const pages: Record<EnsureAppReadyState['type'], string | undefined> = {
  Loading: 'Loading',
  InstallingApp: 'Installing App',
  UnlockDevice: 'Unlock Device',
  AllowSecureConnection: 'Allow Secure Connection',
  ConfirmOpenApp: 'Confirm Open App',
  DeviceDeprecatedNonBlocking: 'Device Deprecated Warning',
  OutdatedAppWarning: 'Outdated App Warning',
  UserRefusedOnDevice: 'User Refused',
  DeviceLocked: 'Device Locked',
  DeviceBusy: 'Device Busy',
  UnsupportedFirmwareVersion: 'Unsupported Firmware',
  UnsupportedApplication: 'Unsupported Application',
  UnsupportedFeature: 'Unsupported Feature',
  DeviceDeprecatedBlocking: 'Device Deprecated Blocking',
  WrongDeviceForAccount: 'Wrong Device For Account',
  DeviceOutOfStorageSpace: 'Out Of Storage',
  DeviceNotOnboarded: 'Device Not Onboarded',
  InvalidProvider: 'Invalid Provider',
  Error: 'Error',
  Success: undefined,
}

/** In milliseconds. Most devices are ready before anybody sees that they were not. */
const PASSING = 250

export function EnsureAppReadyStateView(props: EnsureAppReadyStateViewProps) {
  const { state, device } = props
  if (!(state.type in pages))
    throw new Error(`Unhandled ensure app ready state: ${JSON.stringify(state)}`)
  const page = pages[state.type]
  return (
    <>
      {page && (
        <PageView
          key={state.type}
          category={`Connect App - ${page}`}
          modelId={device.modelId}
          delay={state.type === 'Loading' ? PASSING : 0}
        />
      )}
      <Screen {...props} />
    </>
  )
}

type PageViewProps = { category: string; modelId: string; delay: number }

function PageView({ delay, ...view }: PageViewProps) {
  return useIsTimeOver(delay) && <TrackPage {...view} />
}

function Screen(props: EnsureAppReadyStateViewProps) {
  const { state, device } = props
  const { t } = useTranslation()
  const press = useReportedButtons({ modelId: device.modelId })
  const named = { deviceModelId: device.modelId, deviceName: device.name }
  switch (state.type) {
    case 'Loading':
      return (
        <DeviceAtWork>
          <IntentLoadingState title={t('deviceIntentExecutor.initialization.loading.title')} />
        </DeviceAtWork>
      )
    case 'InstallingApp':
      return (
        <DeviceAtWork>
          <IntentLoadingState
            title={t('deviceIntentExecutor.initialization.installingApp.title')}
          />
        </DeviceAtWork>
      )
    case 'UnlockDevice':
      return (
        <DeviceAtWork>
          <DeviceAnimationPrompt
            {...named}
            action="enterPinCode"
            title={t('DeviceAction.unlockDevice')}
          />
        </DeviceAtWork>
      )
    case 'AllowSecureConnection':
    case 'ConfirmOpenApp':
      return (
        <DeviceAtWork>
          <ContinueOnDeviceState {...named} />
        </DeviceAtWork>
      )
    case 'DeviceDeprecatedNonBlocking':
    case 'DeviceDeprecatedBlocking':
      return (
        <DeprecationNotice
          decision={state.decision}
          onContinue={'onContinue' in state ? state.onContinue : undefined}
          onPress={button => press(button, () => {})()}
        />
      )
    case 'DeviceLocked':
      return (
        <DevicePrompt
          modelId={device.modelId}
          action="enterPinCode"
          title={t('errors.LockedDeviceError.title')}
          description={t('errors.LockedDeviceError.descriptionWithProductName', device)}
        >
          <ActionButton size="lg" isFull onClick={press('Retry', state.retry)}>
            {t('common.retry')}
          </ActionButton>
        </DevicePrompt>
      )
    case 'Success':
      return null
    default:
      return <AppReadyStatus {...props} state={state} />
  }
}

/** The device is busy or asks something: nobody closes the dialog by accident. */
export const DeviceAtWork = ({ children }: { children: ReactNode }) => (
  <>
    <DeviceBlocker />
    <ExecutorHeaderSlot>
      <div className="h-48" />
    </ExecutorHeaderSlot>
    {children}
  </>
)
