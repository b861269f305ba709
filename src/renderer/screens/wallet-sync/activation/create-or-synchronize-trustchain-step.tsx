import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import {
  TrustchainAlreadyInitialized,
  TrustchainAlreadyInitializedWithOtherSeed,
  type TrustchainResultType,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import {
  setLastOnboardedDevice,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, getWalletSyncAnalyticsFlow } from '../flows/wallet-sync-analytics.ts'
import type { WalletSyncScene } from '../flows/wallet-sync-flows.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { DeviceWork, useDeviceWork } from '../pieces/device-work.tsx'
import { useWalletSync } from '../service/use-wallet-sync.ts'

type Props = { device: Device | null; sourcePage?: AnalyticsPage | undefined }

/** Makes a key ring with the device, or joins the one that its seed has. */
export function CreateOrSynchronizeTrustchainStep({ device, sourcePage }: Props) {
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const getWalletSync = useWalletSync()
  const { goTo, goOnFrom } = useWalletSyncFlows()
  const leadTo = (scene: WalletSyncScene) => goOnFrom('CreateOrSynchronizeTrustChain', scene)
  const goToDevice = () => goTo({ flow: 'Activation', step: 'DeviceAction' })

  const work = useDeviceWork(async callbacks => {
    if (!device) return goToDevice()
    const { onboardingNewDevice } = walletSyncUISelector(getState())
    try {
      const type = await getWalletSync().join(device.deviceId, callbacks)
      void track('talisosync_activated', { flow: getWalletSyncAnalyticsFlow() })
      if (sourcePage === AnalyticsPage.Onboarding) endOnboarding(device, onboardingNewDevice)
      else goOn(type)
    } catch (error) {
      const end = findEnd(error)
      if (!end) throw error
      leadTo({ flow: 'Synchronize', step: end })
    }
  })

  function endOnboarding(device: Device, isNewDevice: boolean): void {
    if (!isNewDevice) {
      dispatch(updateSettings({ hasCompletedOnboarding: true }))
      dispatch(setLastOnboardedDevice(device))
      void navigate('/')
    }
    dispatch(setWalletSyncDrawerVisibility(false))
  }

  function goOn(type: TrustchainResultType): void {
    const isNew = type === 'created'
    leadTo({
      flow: 'Activation',
      step: 'ActivationLoading',
      nextStep: isNew ? 'ActivationFinal' : 'SynchronizationFinal',
      hasTrustchainBeenCreated: isNew,
    })
  }

  return <DeviceWork {...work} device={device} onRetry={goToDevice} />
}

/** This installation is in a key ring already, and stays there. */
function findEnd(error: unknown) {
  if (isErrorNamed(error, TrustchainAlreadyInitialized.name)) return 'AlreadySecuredSameSeed'
  if (isErrorNamed(error, TrustchainAlreadyInitializedWithOtherSeed.name)) {
    return 'AlreadySecuredOtherSeed'
  }
}
