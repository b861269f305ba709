import { type ComponentType, useRef } from 'react'
import { SideDrawer } from '#design/older/drawer/side-drawer.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { WalletSyncActivationFlow } from '../activation/wallet-sync-activation-flow.tsx'
import type { FlowHandle, FlowViewProps } from '../flows/flow-view.ts'
import { type AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import {
  STEPS_WITH_BACK,
  type WalletSyncFlow,
  type WalletSyncStep,
} from '../flows/wallet-sync-flows.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { WalletSyncManage } from '../manage/wallet-sync-manage.tsx'
import { WalletSyncManageBackup } from '../manage/wallet-sync-manage-backup.tsx'
import { WalletSyncManageInstancesFlow } from '../manage/wallet-sync-manage-instances-flow.tsx'
import { WalletSyncSynchronizeFlow } from '../synchronize/wallet-sync-synchronize-flow.tsx'

const flowViews: Record<WalletSyncFlow, ComponentType<FlowViewProps>> = {
  Activation: WalletSyncActivationFlow,
  Synchronize: WalletSyncSynchronizeFlow,
  ManageBackup: WalletSyncManageBackup,
  ManageInstances: WalletSyncManageInstancesFlow,
  TalisoSyncActivated: ({ sourcePage }) => <WalletSyncManage currentPage={sourcePage} />,
}

/** They are the same for all flows. */
const stepsWithoutFlow: readonly WalletSyncStep[] = [
  'DeleteBackup',
  'BackupDeleted',
  'BackupDeletionError',
  'SynchronizedInstances',
  'TalisoSyncActivated',
]

type Props = { currentPage: AnalyticsPage; onClose(): void; onBack?(): void }

export function WalletSyncDrawer({ currentPage, onClose, onBack }: Props) {
  const dispatch = useAppDispatch()
  const { isDrawerVisible, flow, step } = useAppSelector(walletSyncUISelector)
  const { onActionTrack, flow: analyticsFlow } = useWalletSyncAnalytics()
  const view = useRef<FlowHandle>(null)
  const FlowView = flowViews[flow]

  const report = (button: string) =>
    onActionTrack({
      button,
      step,
      ...(!stepsWithoutFlow.includes(step) && { flow: analyticsFlow }),
    })
  function close() {
    report('Close')
    dispatch(setWalletSyncDrawerVisibility(false))
    onClose()
  }
  function goBack() {
    view.current?.goBack()
    report('Back')
    onBack?.()
  }
  return (
    <SideDrawer
      isOpen={isDrawerVisible}
      direction="left"
      forceDisableFocusTrap
      onRequestClose={close}
      onRequestBack={STEPS_WITH_BACK.includes(step) ? goBack : undefined}
    >
      <FlowView ref={view} sourcePage={currentPage} />
    </SideDrawer>
  )
}
