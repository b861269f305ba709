import { setupListeners } from '@reduxjs/toolkit/query'
import { setPaymentBook } from '#core/bridges/sending.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { fitSideBar } from '#renderer/frame/navigation/use-auto-collapse.ts'
import { RootErrorBoundary } from '#renderer/frame/root/app-providers.tsx'
import { adoptExperimentalValues } from '#renderer/screens/settings/experimental/experimental-features.ts'
import { startAnalytics } from '#renderer/shell/analytics/start-analytics.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { startEngagement } from '#renderer/shell/content-cards/service/start-engagement.ts'
import { preloadParts } from '#renderer/shell/loading/lazy-part.ts'
import { untilIdle } from '#renderer/shell/loading/when-idle.tsx'
import { allowSigningReports } from '#renderer/shell/monitoring/signing-reports.ts'
import { startMonitoring } from '#renderer/shell/monitoring/start-monitoring.ts'
import { createPaymentBook } from '#renderer/shell/persistence/payment-book.ts'
import { restoreStore } from '#renderer/shell/persistence/restore-store.ts'
import { startRemoteConfig } from '#renderer/shell/remote-config/start-remote-config.ts'
import { createTokensDataSource } from '#renderer/shell/remote-config/tokens-data-source.ts'
import { preloadScreen } from '#renderer/shell/routes/route-table.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { setSelectedTimeRange } from '#renderer/shell/store/settings/settings.slice.ts'
import { experimentalValuesSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { applyCardSessionBootstrap } from './apply-card-session.ts'
import { supplyStoreToDesign } from './design-host.ts'
import { followLanguage } from './follow-language.ts'
import { followSystemAppearance } from './follow-system-appearance.ts'
import { initIdentities } from './identities.ts'
import { openAccounts } from './open-accounts.ts'
import { followPushDevices } from './push-devices.ts'
import { renderRoot } from './render-root.ts'
import { setupCore } from './setup-core.ts'

/** From the loaded page to the first screen. Rejects with what keeps it from being drawn. */
export async function startRenderer(): Promise<void> {
  setupCore()
  if (getEnv('ENABLE_REQUEST_MOCKING') === 'true') await startRequestMocking()
  const store = await createStoreForUser()
  setPaymentBook(createPaymentBook(store))
  setupListeners(store.dispatch) // queries rest while the window is hidden
  supplyStoreToDesign(store)
  followSystemAppearance(store)
  setCryptoAssetsStore(createTokensDataSource(store.dispatch))
  const screen = preloadScreen(location)
  await Promise.all([
    startRemoteConfig(store),
    initIdentities(store),
    store.dispatch(restoreStore()),
  ])
  adoptExperimentalValues(experimentalValuesSelector(store.getState()))
  store.dispatch(setSelectedTimeRange('day'))
  await Promise.all([followLanguage(store), store.dispatch(openAccounts())])
  await screen.catch(() => undefined) // the screen's place tells of it
  startAnalytics(store).catch(error =>
    appLogger.error('analytics are out of reach', undefined, error),
  )
  fitSideBar(store)
  renderRoot(<RootErrorBoundary store={store} />)
  startBehindScreens(store).catch(error => appLogger.critical(error))
}

/** Developers may have chosen other services, from the first request on. */
async function createStoreForUser(): Promise<AppStore> {
  if (!getEnv('DEVELOPER_TOOLS')) return createStore()
  const { appConfigMiddleware, startAppConfig } = await import(
    '#renderer/devtools/app-config/app-config-session.ts'
  )
  const store = createStore({}, appConfigMiddleware)
  startAppConfig(store)
  return store
}

async function startRequestMocking(): Promise<void> {
  try {
    const { startWorker } = await import('#renderer/devtools/request-mocking/start-worker.ts')
    startWorker()
  } catch (error) {
    appLogger.error('requests are not mocked', undefined, error)
  }
}

/** What the first screen does not wait for. */
async function startBehindScreens(store: AppStore): Promise<void> {
  void applyCardSessionBootstrap(store)
  startMonitoring(store)
  allowSigningReports(store)
  followPushDevices(store)
  startEngagement(store)
  await untilIdle()
  void preloadParts()
  const { bootstrap, db } = getWindowBridge()
  const [{ followDevices }, { findSettingMistakes }, damagedFiles] = await Promise.all([
    import('./follow-devices.ts'),
    import('#core/config/setting-mistakes.ts'),
    db.listDamagedFiles(),
  ])
  followDevices(store)
  const mistakes = findSettingMistakes(bootstrap.env)
  if (mistakes.length > 0) store.dispatch(openModal('MODAL_SETTING_MISTAKES', { mistakes }))
  if (damagedFiles.length > 0) store.dispatch(openModal('MODAL_DAMAGED_DATA', { damagedFiles }))
}
