import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncFlow } from '#renderer/shell/store/wallet-sync-actions.ts'
import {
  FlowOptions,
  findNeighbour,
  type WalletSyncScene,
  type WalletSyncStep,
} from './wallet-sync-flows.ts'
import { walletSyncUISelector } from './wallet-sync-ui.slice.ts'

const managed: WalletSyncScene = { flow: 'TalisoSyncActivated', step: 'TalisoSyncActivated' }

/** Moves the wallet-sync drawer. */
export function useWalletSyncFlows() {
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const { flow: currentFlow, step: currentStep } = useAppSelector(walletSyncUISelector)

  const goTo = (scene: WalletSyncScene) => void dispatch(setWalletSyncFlow(scene))
  const goBy = (distance: 1 | -1) => () =>
    goTo({ flow: currentFlow, step: findNeighbour(currentFlow, currentStep, distance) })
  const hasTrustchain = () => Boolean(trustchainSelector(getState())?.rootId)

  return {
    currentFlow,
    currentStep,
    FlowOptions,
    goTo,
    /** After long work: the user may have closed the drawer, and be elsewhere in it by now. */
    goOnFrom(step: WalletSyncStep, scene: WalletSyncScene) {
      if (walletSyncUISelector(getState()).step === step) goTo(scene)
    },
    goToNextScene: goBy(1),
    goToPreviousScene: goBy(-1),
    goToWelcomeScreenWalletSync(onboardingNewDevice = false) {
      const step = onboardingNewDevice ? 'DeviceAction' : 'CreateOrSynchronize'
      goTo(hasTrustchain() ? managed : { flow: 'Activation', step, onboardingNewDevice })
    },
    goToSyncMethodScreenWalletSync() {
      goTo(hasTrustchain() ? managed : { flow: 'Synchronize', step: 'SynchronizeMode' })
    },
  }
}
