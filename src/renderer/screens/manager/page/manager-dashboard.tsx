import { useContext, useEffect, useEffectEvent, useMemo } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { WalletSyncEntryPointView } from '#design/older/choices/wallet-sync-entry-point-view.tsx'
import { distributeAppStorage } from '#device/manager/app-storage.ts'
import type { ManagerResult } from '#device/tasks/manager-task.ts'
import { useAppManager } from '#device/tasks/use-app-manager.ts'
import { LargeScreenUpsellPlacement } from '#renderer/engagement/upsell/large-screen-upsell-placement.tsx'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { appDataStorage } from '#renderer/screens/firmware/app-data-storage.ts'
import {
  forgetUpdate,
  type UnfinishedUpdate,
} from '#renderer/screens/firmware/unfinished-update.ts'
import type { ManagerActionResult } from '#renderer/shell/device-action/adapters/manager-action.ts'
import { DrawerContext } from '#renderer/shell/drawer/drawer.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AppCatalogue } from '../catalogue/app-catalogue.tsx'
import { InstallSuccessBanner } from '../catalogue/install-success-banner.tsx'
import { DataChoiceDialog } from '../operations/data-choice-dialog.tsx'
import { DataQuestion } from '../operations/data-question.tsx'
import { OperationDialog } from '../operations/operation-dialog.tsx'
import { DevicePanel } from '../panel/device-panel.tsx'
import { FirmwareOffer } from '../panel/firmware-offer.tsx'
import { ProviderWarning } from '../panel/provider-warning.tsx'
import { NavigationGuard } from '../pieces/navigation-guard.tsx'
import { usePictureBlocks } from './use-picture-blocks.ts'

export type ManagerDashboardProps = ManagerActionResult & {
  result: ManagerResult
  unfinished: UnfinishedUpdate | undefined
  /** Reads the device again. */
  onReset(): void
  onRefreshDeviceInfo(): void
}

export function ManagerDashboard(props: ManagerDashboardProps) {
  const { device, deviceInfo, result, unfinished, onReset } = props
  const { t } = useTranslation()
  const { deviceModel } = result
  const [picture, refreshPicture] = usePictureBlocks(device, deviceInfo, result.customImageBlocks)
  const isRestoring = unfinished?.stepId === 'apps'
  const manager = useAppManager({
    ...result,
    device,
    deviceInfo,
    appsToRestore: isRestoring ? unfinished.apps : [],
    storage: appDataStorage,
  })
  const { state, dispatch } = manager
  const distribution = useMemo(
    () => distributeAppStorage({ ...result, deviceInfo, ...state, customImageBlocks: picture }),
    [result, deviceInfo, state, picture],
  )
  const isBusy = state.installQueue.length + state.uninstallQueue.length > 0
  const isPresent = useAppSelector(getCurrentDevice)?.modelId === device.modelId
  useResetWithDevice(!isPresent && !isBusy, onReset)
  // The apps of a device that was unplugged on the way come when it is back.
  const isRestored = isRestoring && isPresent && !isBusy
  useEffect(() => {
    if (isRestored) forgetUpdate(device.modelId, unfinished.lastingId)
  }, [isRestored, device.modelId, unfinished])
  const { openAddAccountFlow } = useOpenAssetFlow(
    { location: MarketEntryPoint.ADD_ACCOUNT },
    'manager',
  )

  return (
    <>
      <TrackPage category="Manager" name="Dashboard" />
      <ProviderWarning />
      <FirmwareOffer
        {...props}
        installed={state.installed.map(({ name }) => name)}
        disabled={isBusy}
      />
      <DevicePanel
        {...props}
        state={state}
        distribution={distribution}
        isBusy={isBusy}
        onPictureChange={refreshPicture}
      />
      {/* It leads away from the page. */}
      <div inert={isBusy} className={cn('empty:hidden', isBusy && 'opacity-40')}>
        <WalletSyncEntryPointView entryPoint="manager" />
      </div>
      <LargeScreenUpsellPlacement location="manager" />
      <InstallSuccessBanner state={state} addAccount={currency => openAddAccountFlow(currency)} />
      <DataQuestion question={state.dataQuestion} />
      <DataChoiceDialog choice={manager.dataChoice} />
      <AppCatalogue
        state={state}
        dispatch={dispatch}
        deviceModel={deviceModel}
        firmwareVersion={deviceInfo.version}
      />
      <OperationDialog {...manager} device={device} distribution={distribution} />
      <NavigationGuard
        when={isBusy}
        analyticsName="ManagerGuardModal"
        shouldBlockNavigation={staysNotHere}
        title={t('manager.leave.title')}
        desc={t('manager.leave.description')}
        confirmText={t('manager.leave.stay')}
        cancelText={t('manager.leave.leave')}
      />
    </>
  )
}

const staysNotHere = ({ pathname }: { pathname: string }) => pathname !== '/manager'

/**
 * What is shown belongs to a device that may go. While it is at work, a dialog says so. A drawer lets it
 * restart, or open an app, and would be closed.
 */
function useResetWithDevice(isGone: boolean, onReset: () => void) {
  const isWanted = !useContext(DrawerContext).state.open && isGone
  const reset = useEffectEvent(() => onReset())
  useEffect(() => {
    if (isWanted) reset()
  }, [isWanted])
}
