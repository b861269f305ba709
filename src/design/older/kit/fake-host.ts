import { useSyncExternalStore } from 'react'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { type Host, supplyHost } from '../../host/host.ts'

/** An application without accounts and services, for tests and the gallery. */
export function supplyFakeHost(functions: Partial<Host> = {}): void {
  supplyHost({ ...createFakeHost(), ...functions })
}

const noAccounts: Account[] = []

function createFakeHost(): Host {
  const dismissedBanners = createState<string[]>([])
  const nothing = () => undefined
  return {
    useDisplayLocale: () => 'en',
    useCounterValueCurrency: () => findFiatCurrency('USD') as FiatCurrency,
    useDiscreetMode: () => false,
    useDismissedBanners: dismissedBanners.use,
    dismissBanner: id => dismissedBanners.set([...dismissedBanners.get(), id]),
    useAccountUnit: getAccountUnit,
    useExtraTrackingPair: nothing,
    useAccounts: () => noAccounts,
    useHidesEmptyTokenAccounts: () => false,
    useIsModalOrDialogOpen: () => false,
    openModal: nothing,
    closeModal: nothing,
    useKfbInfoDialog: nothing,
    clearKfbInfoDialog: nothing,
    openURL: nothing,
    getErrorHelpUrl: nothing,
    getUserId: nothing,
    getAccounts: () => [],
    getResourceUsage: async () => ({}),
    saveMemoryLogs: async () => {},
    DeviceActionErrorScreen: ({ error }) => error.name,
    DeviceActionLoadingScreen: ({ children }) => children,
    getFamilyUiModule: nothing,
    useServiceStatus: () => ({ incidents: [] }),
    isCurrencyTradeable: () => false,
    useSwapCurrencyIds: () => ({ data: [] }),
    useRampCatalogCurrencies: () => ({ isCurrencyAvailable: () => false }),
    useWalletSyncEntryPoint: () => ({
      shouldDisplayEntryPoint: false,
      onClickEntryPoint: nothing,
      entryPointComponent: () => null,
      page: '',
      openDrawer: nothing,
      closeDrawer: nothing,
    }),
  }
}

function createState<Value>(value: Value) {
  const listeners = new Set<() => void>()
  const get = () => value
  const subscribe = (listener: () => void) => {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }
  return {
    get,
    use: () => useSyncExternalStore(subscribe, get),
    set(next: Value) {
      value = next
      for (const listener of listeners) listener()
    },
  }
}
