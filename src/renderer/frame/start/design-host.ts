import { supplyHost } from '#design/host/host.ts'
import { useSwapCurrencyIds } from '#exchange/swap-service/use-swap-service.ts'
import { useServiceStatus } from '#renderer/engagement/information-centre/service-status/use-service-status.ts'
import {
  clearKfbInfoDialog,
  kfbInfoDialogSelector,
} from '#renderer/screens/platform/questions/app-requests.slice.ts'
import { useWalletSyncEntryPoint } from '#renderer/screens/wallet-sync/entry-points/use-wallet-sync-entry-point.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { saveMemoryLogs } from '#renderer/shell/monitoring/memory-logs.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { isAnyDialogOpen } from '#renderer/shell/store/dialogs.slice.ts'
import {
  closeModal,
  type ModalData,
  type ModalName,
  modalsSelector,
  openModal,
} from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { dismissBanner } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  dismissedBannersSelector,
  hideEmptyTokenAccountsSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useExtraTrackingPair } from '#renderer/shell/sync/use-extra-tracking-pairs.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { isInRampCatalog, useRampCatalogCurrencies } from '#wallet-api/manifests/ramp-catalogue.tsx'

/** What the design system needs before there is a store: the crash screen shows without one. */
supplyHost({
  openURL,
  getErrorHelpUrl: getPageUrl,
  getUserId: () => undefined,
  getAccounts: () => [],
  getResourceUsage: () => getWindowBridge().system.getResourceUsage(),
  saveMemoryLogs: request =>
    saveMemoryLogs({ options: request, automationPath: './talisowallet-logs.txt' }),
})

const DeviceActionErrorScreen = lazyPart(async () => {
  const module = await import(
    '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
  )
  return { default: module.DeviceActionErrorScreen }
})
const DeviceActionLoadingScreen = lazyPart(async () => {
  const module = await import(
    '#renderer/shell/device-action/screens/prompts/device-action-loading-screen.tsx'
  )
  return { default: module.DeviceActionLoadingScreen }
})

export function supplyStoreToDesign({ dispatch, getState }: AppStore): void {
  supplyHost({
    useDisplayLocale: () => useAppSelector(localeSelector),
    useCounterValueCurrency: () => useAppSelector(counterValueCurrencySelector),
    useDiscreetMode: () => useAppSelector(discreetModeSelector),
    useDismissedBanners: () => useAppSelector(dismissedBannersSelector),
    dismissBanner: id => void dispatch(dismissBanner(id)),
    useAccountUnit,
    useExtraTrackingPair,
    useAccounts: () => useAppSelector(accountsSelector),
    useHidesEmptyTokenAccounts: () => useAppSelector(hideEmptyTokenAccountsSelector),

    useIsModalOrDialogOpen: () =>
      useAppSelector(
        state =>
          Object.values(modalsSelector(state)).some(modal => modal?.isOpened) ||
          isAnyDialogOpen(state),
      ),
    openModal: (name, data) =>
      void dispatch(openModal(name as ModalName, data as ModalData[ModalName])),
    closeModal: name => void dispatch(closeModal(name as ModalName)),

    getUserId: () => getState().identities.userId,
    getAccounts: () => accountsSelector(getState()),
    getFamilyUiModule,
    DeviceActionErrorScreen,
    DeviceActionLoadingScreen,

    useServiceStatus,
    useKfbInfoDialog: () => useAppSelector(kfbInfoDialogSelector) ?? undefined,
    clearKfbInfoDialog: () => void dispatch(clearKfbInfoDialog()),

    isCurrencyTradeable: (mode, currency) =>
      hasScreen('/exchange') &&
      'id' in currency &&
      isInRampCatalog(currency.id, mode === 'BUY' ? 'onRamp' : 'offRamp'),
    useSwapCurrencyIds,
    useRampCatalogCurrencies,

    useWalletSyncEntryPoint,
  })
}
