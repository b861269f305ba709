import { type ComponentType, createContext, createElement, use } from 'react'
import type { Currency, Unit } from '#core/currencies/currency.ts'
import type { UserId } from '#core/identities/identity-ids.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type {
  DeviceActionErrorScreenProps,
  DeviceActionLoadingScreenProps,
  FamilyUiModule,
  KfbInfoDialogPayload,
  OpenUrlOptions,
  SaveLogsRequest,
  ServiceIncident,
  WalletSyncEntryPoint,
  WalletSyncEntryPointOptions,
} from './host-types.ts'

/** All that the design system needs of the application above it. */
export type Host = {
  // Settings
  useDisplayLocale(): string
  useCounterValueCurrency(): Currency
  useDiscreetMode(): boolean
  useDismissedBanners(): string[]
  dismissBanner(bannerId: string): void
  /** The unit in which the user wants to see the account's amounts. */
  useAccountUnit(account: AccountLike): Unit
  /** Makes sure that rates between the two are being fetched. */
  useExtraTrackingPair(from: Currency, to: Currency): void

  // Accounts
  useAccounts(): Account[]
  /** The user's setting. */
  useHidesEmptyTokenAccounts(): boolean

  // Layers
  /** Modals and dialogs take the focus from whatever lies below them. */
  useIsModalOrDialogOpen(): boolean
  openModal(name: string, data?: unknown): void
  closeModal(name: string): void
  useKfbInfoDialog(): KfbInfoDialogPayload | undefined
  clearKfbInfoDialog(): void

  // Links
  /** Opens safe addresses outside the application and reports the event. */
  openURL(
    url: string,
    eventName?: string,
    properties?: Record<string, unknown>,
    options?: OpenUrlOptions,
  ): void
  /** The help page about an error, by its name, or about a subject such as "maxSpendable". */
  getErrorHelpUrl(name: string): string | undefined

  // Exported logs. The crash screen asks too: without a store there is no user and no account.
  getUserId(): UserId | undefined
  getAccounts(): Account[]
  getResourceUsage(): Promise<unknown>
  /** Never rejects. */
  saveMemoryLogs(request: SaveLogsRequest): Promise<void>

  // Device and coin families
  DeviceActionErrorScreen: ComponentType<DeviceActionErrorScreenProps>
  DeviceActionLoadingScreen: ComponentType<DeviceActionLoadingScreenProps>
  getFamilyUiModule(family: string | undefined): FamilyUiModule | undefined

  // Services
  /** The open incidents that concern these currencies. */
  useServiceStatus(o: { tickers: string[]; entryPoint: 'flow' }): { incidents: ServiceIncident[] }
  isCurrencyTradeable(mode: 'BUY' | 'SELL', currency: Currency): boolean
  useSwapCurrencyIds(): { data: string[] }
  useRampCatalogCurrencies(): {
    isCurrencyAvailable(currencyId: string, side: 'onRamp' | 'offRamp'): boolean
  }
  useWalletSyncEntryPoint(options: WalletSyncEntryPointOptions): WalletSyncEntryPoint
}

const supplied: Partial<Host> = {}

/** The application calls it once before it draws; tests and the gallery give fakes. */
export function supplyHost(functions: Partial<Host>): void {
  Object.assign(supplied, functions)
}

function fromHost<Name extends keyof Host>(name: Name): Host[Name] {
  const call = (...values: unknown[]) =>
    (find(name) as (...values: unknown[]) => unknown)(...values)
  return call as Host[Name]
}

function drawnByHost<Name extends 'DeviceActionErrorScreen' | 'DeviceActionLoadingScreen'>(
  name: Name,
): Host[Name] {
  const draw = (props: object) => createElement(find(name) as ComponentType, props)
  return draw as Host[Name]
}

function find<Name extends keyof Host>(name: Name): Host[Name] {
  const found = supplied[name]
  if (!found) throw new Error(`The application has not supplied ${name} to the design system`)
  return found as Host[Name]
}

const useUsersLocale = fromHost('useDisplayLocale')

/** For what stands beside the device's screen to be compared: devices write all numbers in one way. */
export const OtherDisplayLocale = createContext<string | undefined>(undefined)

export function useDisplayLocale(): string {
  const usersLocale = useUsersLocale()
  return use(OtherDisplayLocale) ?? usersLocale
}

export const useCounterValueCurrency = fromHost('useCounterValueCurrency')
export const useDiscreetMode = fromHost('useDiscreetMode')
export const useDismissedBanners = fromHost('useDismissedBanners')
export const dismissBanner = fromHost('dismissBanner')
export const useAccountUnit = fromHost('useAccountUnit')
export const useExtraTrackingPair = fromHost('useExtraTrackingPair')

export const useAccounts = fromHost('useAccounts')
export const useHidesEmptyTokenAccounts = fromHost('useHidesEmptyTokenAccounts')

export const useIsModalOrDialogOpen = fromHost('useIsModalOrDialogOpen')
export const openModal = fromHost('openModal')
export const closeModal = fromHost('closeModal')
export const useKfbInfoDialog = fromHost('useKfbInfoDialog')
export const clearKfbInfoDialog = fromHost('clearKfbInfoDialog')

export const openURL = fromHost('openURL')
export const getErrorHelpUrl = fromHost('getErrorHelpUrl')

export const getUserId = fromHost('getUserId')
export const getAccounts = fromHost('getAccounts')
export const getResourceUsage = fromHost('getResourceUsage')
export const saveMemoryLogs = fromHost('saveMemoryLogs')

export const DeviceActionErrorScreen = drawnByHost('DeviceActionErrorScreen')
export const DeviceActionLoadingScreen = drawnByHost('DeviceActionLoadingScreen')
export const getFamilyUiModule = fromHost('getFamilyUiModule')

export const useServiceStatus = fromHost('useServiceStatus')
export const isCurrencyTradeable = fromHost('isCurrencyTradeable')
export const useSwapCurrencyIds = fromHost('useSwapCurrencyIds')
export const useRampCatalogCurrencies = fromHost('useRampCatalogCurrencies')
export const useWalletSyncEntryPoint = fromHost('useWalletSyncEntryPoint')
