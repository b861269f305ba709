import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useNavigate, useParams } from 'react-router'
import {
  type DeviceModelId,
  deviceModelIdOr,
  getDeviceModel,
  isSyncOnboardingSupported,
} from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import type { DeviceAnimationKey } from '#design/wallet/device-animations/get-device-animation.ts'
import { useOnboardingContext } from '#renderer/screens/onboarding/container/onboarding-context.ts'
import { OnboardingFrame } from '#renderer/screens/onboarding/container/onboarding-frame.tsx'
import { useOnboardingStatePolling } from '#renderer/screens/onboarding/device/use-onboarding-state-polling.ts'
import { OnboardingTopBar } from '#renderer/screens/onboarding/pieces/onboarding-top-bar.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getCompanionPath } from '../companion-pages.ts'
import { UnlockDeviceDrawer } from './unlock-device-drawer.tsx'

const POLLING_PERIOD = 1000
/** For a look at the device that was found. */
const REST = 2500

/** Waits for a device of the chosen model. */
export default function SyncOnboardingConnection() {
  return (
    <OnboardingFrame>
      <Connection />
    </OnboardingFrame>
  )
}

function Connection() {
  const expected = deviceModelIdOr(useParams().deviceModelId, 'tavro')
  const navigate = useNavigate()
  const { setDeviceModelId } = useOnboardingContext()
  const device = useAppSelector(getCurrentDevice)
  const { lockedDevice } = useOnboardingStatePolling({ device, pollingPeriodMs: POLLING_PERIOD })
  const isLocked = device !== null && lockedDevice
  const isReady = device?.modelId === expected && !isLocked

  // Whatever was known of another device is forgotten.
  const choose = useEffectEvent(() => setDeviceModelId(expected))
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each model
  useEffect(() => choose(), [expected])

  useEffect(() => {
    if (!isLocked) return
    const options = { forceDisableFocusTrap: true, preventBackdropClick: true }
    setDrawer(UnlockDeviceDrawer, { deviceModelId: expected }, options)
    return () => setDrawer()
  }, [isLocked, expected])

  const goOn = useEffectEvent(() => device && void navigate(getCompanionPath(device.modelId)))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another device is looked at anew
  useEffect(() => {
    if (!isReady) return
    const timer = setTimeout(() => goOn(), REST)
    return () => clearTimeout(timer)
  }, [isReady, device])

  return isReady ? (
    <SyncOnboardingConnected device={device} />
  ) : (
    <SyncOnboardingSearching deviceModelId={expected} />
  )
}

function SyncOnboardingSearching({ deviceModelId }: { deviceModelId: DeviceModelId }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { setDeviceModelId } = useOnboardingContext()
  const { productName } = getDeviceModel(deviceModelId)
  const connected = useAppSelector(getCurrentDevice)?.modelId
  const other = connected !== deviceModelId ? connected : undefined

  function setUpOther(modelId: DeviceModelId) {
    if (isSyncOnboardingSupported(modelId)) return void navigate(`/onboarding/sync/${modelId}`)
    setDeviceModelId(modelId)
    void navigate('/onboarding/select-use-case')
  }
  function openUsbHelp() {
    setDeviceModelId(deviceModelId)
    void navigate('/USBTroubleshooting')
  }
  const redirect = useEffectEvent((modelId: DeviceModelId) => setUpOther(modelId))
  useEffect(() => {
    if (other && !isSyncOnboardingSupported(deviceModelId)) redirect(other)
  }, [other, deviceModelId])

  return (
    <ConnectionScreen
      modelId={deviceModelId}
      action="plugAndPinCode"
      title={t('syncOnboarding.connection.searching.title', { deviceModelName: productName })}
      footer={
        <Link appearance="gray" size="sm" onClick={openUsbHelp}>
          {t('syncOnboarding.connection.searching.connectionTrouble')}
        </Link>
      }
    >
      {other ? (
        <OtherDevice modelId={other} onSetUp={() => setUpOther(other)} />
      ) : (
        <LoadingSpinner size={24} />
      )}
    </ConnectionScreen>
  )
}

function OtherDevice({ modelId, onSetUp }: { modelId: DeviceModelId; onSetUp(): void }) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(modelId)
  return (
    <Banner
      className="w-480 max-w-full text-start"
      title={t('onboarding.surprise.touchscreen.title', { productName })}
      primaryAction={
        <ActionButton size="sm" onClick={onSetUp}>
          {t('onboarding.surprise.touchscreen.action', { productName })}
        </ActionButton>
      }
    />
  )
}

function SyncOnboardingConnected({ device }: { device: Device }) {
  const { t } = useTranslation()
  const deviceName = device.deviceName || getDeviceModel(device.modelId).productName
  return (
    <ConnectionScreen
      modelId={device.modelId}
      action="connectionSuccess"
      title={t('syncOnboarding.connection.success.title', { deviceName })}
    />
  )
}

type ScreenProps = {
  modelId: DeviceModelId
  action: DeviceAnimationKey
  title: string
  children?: ReactNode
  footer?: ReactNode
}

function ConnectionScreen({ modelId, action, title, children, footer }: ScreenProps) {
  const navigate = useNavigate()
  return (
    <div className="flex min-h-screen flex-col">
      <OnboardingTopBar onClickPrevious={() => navigate(DEVICE_SETUP)} />
      <main
        aria-live="polite"
        className="flex grow flex-col items-center justify-center gap-32 p-40 text-center"
      >
        <DeviceAnimation modelId={modelId} action={action} />
        <h1 className="w-560 max-w-full heading-2-semi-bold text-balance">{title}</h1>
        {children}
      </main>
      <footer className="flex h-80 items-start justify-center">{footer}</footer>
    </div>
  )
}
