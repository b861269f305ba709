import { tryPausedServices } from '#core/network/service-pauses.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  resetWalletSync,
  setWalletSyncDrawerVisibility,
} from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from './use-wallet-sync-flows.ts'
import { setWalletSyncAnalyticsFlow } from './wallet-sync-analytics.ts'
import { walletSyncFlowKeptSelector } from './wallet-sync-ui.slice.ts'

type OpenOptions = { analyticsFlow?: string; startOnSyncMethod?: boolean }

export function useWalletSyncDrawer(onboardingNewDevice?: boolean) {
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const { goToWelcomeScreenWalletSync, goToSyncMethodScreenWalletSync } = useWalletSyncFlows()
  return {
    openDrawer({ analyticsFlow, startOnSyncMethod }: OpenOptions = {}) {
      tryPausedServices() // it tells whether they answer
      setWalletSyncAnalyticsFlow(analyticsFlow)
      if (!walletSyncFlowKeptSelector(getState())) {
        if (startOnSyncMethod) goToSyncMethodScreenWalletSync()
        else goToWelcomeScreenWalletSync(onboardingNewDevice)
      }
      dispatch(setWalletSyncDrawerVisibility(true))
    },
    closeDrawer() {
      if (walletSyncFlowKeptSelector(getState())) dispatch(resetWalletSync())
      setWalletSyncAnalyticsFlow()
      dispatch(setWalletSyncDrawerVisibility(false))
    },
  }
}
