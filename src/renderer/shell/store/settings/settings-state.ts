import type { ConsentRecord } from '#core/analytics/consent-record.ts'
import { isRecord } from '#core/config/merge-config.ts'
import { type DeviceModelId, isDeviceModelId } from '#core/device-models/device-model.ts'
import { PORTFOLIO_RANGES, type PortfolioRange } from '#core/portfolio/portfolio-ranges.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { LANGUAGE_IDS } from '#renderer/shell/i18n/languages.ts'
import type { CurrencySettings } from './currency-settings.ts'

export type SettingsState = {
  [Field in keyof typeof readers]: ReturnType<(typeof readers)[Field]>
}

export type KnownModel = { modelId: DeviceModelId; deviceName?: string }
export type LastSeenDevice = KnownModel & { deviceInfo?: DeviceInfo }

/**
 * What a file lacks or garbles gets its initial value: it may be damaged or of another version. Settings
 * that only a newer version knows stay for it.
 */
export function parseSettings(stored: unknown): SettingsState {
  const known = isRecord(stored) ? stored : {}
  const good = Object.entries(readers).map(([field, read]) => [field, read(known[field])])
  return { ...known, ...Object.fromEntries(good) }
}

/** Plain functions, not a schema: every start reads the settings before it can draw anything. */
const reader =
  <Value>(isGood: (stored: unknown) => stored is Value, initially: Value) =>
  (stored: unknown): Value =>
    isGood(stored) ? stored : initially

const isFlag = (value: unknown) => typeof value === 'boolean'
const isText = (value: unknown) => typeof value === 'string'
const isNumber = (value: unknown): value is number => Number.isFinite(value)
const isInteger = (value: unknown): value is number => Number.isSafeInteger(value)

const flag = (initially = false) => reader(isFlag, initially)
const choice = <const Value extends string | null>(values: readonly Value[], initially: Value) =>
  reader((value): value is Value => values.includes(value as Value), initially)
const choiceOrNull = <const Value extends string>(values: readonly Value[]) =>
  choice<Value | null>(values, null)
const listOf = <Value>(isGood: (value: unknown) => value is Value) =>
  reader((value): value is Value[] => Array.isArray(value) && value.every(isGood), [])
const recordOf = <Value>(isGood: (value: unknown) => value is Value) =>
  reader(
    (value): value is Record<string, Value> =>
      isRecord(value) && Object.values(value).every(isGood),
    {},
  )
/** By id, in milliseconds since the epoch. */
const times = () => recordOf(isNumber)
const device = <Device extends KnownModel>() => reader<Device | null>(isDevice<Device>, null)

const readers = {
  // How the wallet looks
  /** Null follows the system. */
  theme: choiceOrNull(['light', 'dark']),
  /** Null follows the system. */
  language: choiceOrNull(LANGUAGE_IDS),
  /** The ticker of a fiat currency. */
  counterValue: reader(isText, 'USD'),
  countervalueFirst: flag(true),
  discreetMode: flag(),
  sidebarCollapsed: flag(),
  selectedTimeRange: choice(Object.keys(PORTFOLIO_RANGES) as PortfolioRange[], 'month'),
  accountsMode: choice(['list', 'card'], 'list'),
  orderAccounts: choice(['balance|desc', 'balance|asc', 'name|asc', 'name|desc'], 'balance|desc'),
  starredMarketCoins: listOf(isText),

  // What lists show
  hideEmptyTokenAccounts: flag(),
  filterTokenOperationsZeroAmount: flag(true),
  hideSmallValueTokenOperations: flag(),
  blacklistedTokenIds: listOf(isText),
  /** By ticker. */
  currenciesSettings: recordOf(isCurrencySettings),

  // Safety and privacy: nothing is shared before the user agrees
  /** In minutes; -1 means never. */
  autoLockTimeout: reader(isNumber, 10),
  mevProtection: flag(true),
  reportErrors: flag(),
  shareAnalytics: flag(),
  sharePersonalized: flag(),
  analyticsOptInPromptAnswered: flag(),
  analyticsConsentRecord: reader((value): value is ConsentRecord => isRecord(value), {
    consentDate: null,
    privacyPolicyVersion: null,
  }),

  // Devices and onboarding
  hasCompletedOnboarding: flag(),
  onboardingUseCase: choiceOrNull(['setup-device', 'connect-device', 'recovery-phrase', 'restova']),
  hasRedirectedToPostOnboarding: flag(),
  hasBeenUpsoldRestova: flag(),
  restovaClicked: flag(),
  lastSeenDevice: device<LastSeenDevice>(),
  lastConnectedDevice: device(),
  lastOnboardedDevice: device(),
  /** Models that the user has used. */
  devicesModelList: listOf(isDeviceModelId),
  /** On the lock screen, as the device last told it. Without a picture the hash is empty. */
  devicePicture: reader(isDevicePicture, { imageHash: '', imageSize: 0 }),
  /** The step of the USB help to open, while there is one. */
  usbTroubleshootingIndex: reader<number | null>(isInteger, null),

  // What the user has seen and need not see again
  dismissedBanners: listOf(isText),
  dismissedDisclaimers: listOf(isText),
  dismissedContentCards: times(),
  /** Cards seen without consent, by the time at which they end or, without one, were seen. */
  anonymousUserNotifications: times(),
  hasDismissedContactsFeatureIntroduction: flag(),
  productTourCompleted: flag(),
  hasSeenQ2Tour: flag(),
  hasSeenQ3Tour: flag(),
  /** Of the modal that offers a larger device. The time is in milliseconds. */
  upsellFrequency: reader(isUpsellFrequency, { retriesModal: 0, lastSeenAt: null }),
  shouldDisplayMemoTagInfo: flag(true),
  doNotAskAgainSkipMemo: flag(),

  // What waits for the user
  showClearCacheBanner: flag(),
  /** A deep link that came while the wallet could not open it. */
  deepLinkUrl: reader<string | null>(isText, null),

  /** Set by the user, by the name of the environment variable. */
  experimentalValues: reader(isRecord, {}),

  // Developer mode
  developerMode: flag(),
  allowDebugApps: flag(),
  allowExperimentalApps: flag(),
  queryDevtools: flag(),
  catalogProvider: reader(isText, 'production'),
}

function isDevice<Device extends KnownModel>(value: unknown): value is Device {
  return isRecord(value) && isDeviceModelId(value.modelId)
}

function isCurrencySettings(value: unknown): value is Partial<CurrencySettings> {
  if (!isRecord(value)) return false
  const { confirmationsNb, unit } = value
  return (
    (confirmationsNb === undefined || isInteger(confirmationsNb)) &&
    (unit === undefined || isRecord(unit))
  )
}

type DevicePicture = { imageHash: string; imageSize: number }

function isDevicePicture(value: unknown): value is DevicePicture {
  return isRecord(value) && isText(value.imageHash) && isNumber(value.imageSize)
}

type UpsellFrequency = { retriesModal: number; lastSeenAt: number | null }

function isUpsellFrequency(value: unknown): value is UpsellFrequency {
  if (!isRecord(value)) return false
  const { retriesModal, lastSeenAt } = value
  return isNumber(retriesModal) && (lastSeenAt === null || isNumber(lastSeenAt))
}
