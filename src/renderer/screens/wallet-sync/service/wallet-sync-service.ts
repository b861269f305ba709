import { track } from '#core/analytics/track.ts'
import { getEnv } from '#core/env/env.ts'
import { getWalletSyncEnvironmentConfig } from '#core/env/wallet-sync-environment.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { log } from '#core/log/log.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { getWalletSyncMemberName } from '#packages/wallet-sync/platform-wallet-sync/member-name.ts'
import { findTrustchainRemedy } from '#packages/wallet-sync/platform-wallet-sync/trustchain-remedy.ts'
import { WalletSync } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { flushWrites } from '#renderer/shell/persistence/key-writer.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { setWalletSyncFlow } from '#renderer/shell/store/wallet-sync-actions.ts'
import { hydrateCurrency, prepareCurrency } from '#renderer/shell/sync/bridge-cache.ts'

let current: { store: AppStore; walletSync: WalletSync } | undefined

/** The same one for the whole life of the page: two would not know of each other's work. */
export function getWalletSync(store: AppStore): WalletSync {
  if (current?.store !== store) current = { store, walletSync: createWalletSync(store) }
  return current.walletSync
}

function createWalletSync(store: AppStore): WalletSync {
  const { params } = selectFeatureFlag(store.getState(), 'zvkWalletSync')
  return new WalletSync({
    store,
    withDevice,
    bridgeCache: { hydrateCurrency, prepareCurrency },
    services: getWalletSyncEnvironmentConfig(params?.environment),
    isMock: Boolean(getEnv('MOCK')),
    memberName: getWalletSyncMemberName(getWindowBridge().bootstrap.os),
    getBlacklistedTokenIds: () => blacklistedTokenIdsSelector(store.getState()),
    async keep() {
      await flushWrites()
      // Those writes fail in silence, and the disk is tried again later. This one tells.
      const { trustchain } = store.getState()
      await getWindowBridge().db.setKey('app', 'trustchain', trustchain)
    },
    onModuleError: (moduleKey, error) =>
      appLogger.error('shared data cannot be taken over', { moduleKey }, error),
    onError: error => void handleTrustchainError(store, error),
  })
}

/** Catches up with the other installations, or leaves them when they have removed this one. */
export async function handleTrustchainError(store: AppStore, error: Error): Promise<void> {
  log('wallet-sync', `GetMember : ${error.message}`, error)
  const remedy = findTrustchainRemedy(error)
  const walletSync = getWalletSync(store)
  if (remedy === 'restore') {
    await walletSync.restore().catch(error => log('wallet-sync', 'no restore', error))
  }
  if (remedy !== 'reset') return
  // Two requests may have been refused, or the user has just left.
  if (store.getState().trustchain.trustchain) walletSync.removals.next()
  walletSync.leave()
  void track('talisosync_deactivated')
  store.dispatch(setWalletSyncFlow({ flow: 'Activation', step: 'CreateOrSynchronize' }))
}
