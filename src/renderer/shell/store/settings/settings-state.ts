import { z } from 'zod'
import type { ConsentRecord } from '#core/analytics/consent-record.ts'
import { isRecord } from '#core/config/merge-config.ts'
import type { Unit } from '#core/currencies/currency.ts'
import {
  DEVICE_MODEL_IDS,
  type DeviceModelId,
  isDeviceModelId,
} from '#core/device-models/device-model.ts'
import { PORTFOLIO_RANGES, type PortfolioRange } from '#core/portfolio/portfolio-ranges.ts'
import type { DeviceInfo } from '#device/older-transport/os-requests.ts'
import { LANGUAGE_IDS } from '#renderer/shell/i18n/languages.ts'

export type SettingsState = z.infer<typeof settingsSchema>

export type KnownModel = { modelId: DeviceModelId; deviceName?: string }
export type LastSeenDevice = KnownModel & { deviceInfo?: DeviceInfo }

/**
 * What a file lacks or garbles gets its initial value: it may be damaged or of another version. Settings
 * that only a newer version knows stay for it.
 */
export function parseSettings(stored: unknown): SettingsState {
  const known = isRecord(stored) ? stored : {}
  return { ...known, ...settingsSchema.parse(known) }
}

const flag = (initially = false) => z.boolean().catch(initially)
const choice = <const Value extends string>(values: readonly Value[], initially: Value) =>
  z.enum(values).catch(initially)
const choiceOrNull = <const Value extends string>(values: readonly Value[]) =>
  z.enum(values).nullable().catch(null)
const texts = () => z.array(z.string()).catch([])
/** By id, in milliseconds since the epoch. */
const times = () => z.record(z.string(), z.number()).catch({})
const device = <Device extends KnownModel>() => z.custom<Device>(isDevice).nullable().catch(null)

const settingsSchema = z.object({
  // How the wallet looks
  /** Null follows the system. */
  theme: choiceOrNull(['light', 'dark']),
  /** Null follows the system. */
  language: choiceOrNull(LANGUAGE_IDS),
  /** The ticker of a fiat currency. */
  counterValue: z.string().catch('USD'),
  countervalueFirst: flag(true),
  discreetMode: flag(),
  sidebarCollapsed: flag(),
  selectedTimeRange: choice(Object.keys(PORTFOLIO_RANGES) as PortfolioRange[], 'month'),
  accountsMode: choice(['list', 'card'], 'list'),
  orderAccounts: choice(['balance|desc', 'balance|asc', 'name|asc', 'name|desc'], 'balance|desc'),
  starredMarketCoins: texts(),

  // What lists show
  hideEmptyTokenAccounts: flag(),
  filterTokenOperationsZeroAmount: flag(true),
  hideSmallValueTokenOperations: flag(),
  blacklistedTokenIds: texts(),
  /** By ticker. */
  currenciesSettings: z
    .record(
      z.string(),
      z.object({
        confirmationsNb: z.int().optional(),
        unit: z.custom<Unit>(isRecord).optional(),
      }),
    )
    .catch({}),

  // Safety and privacy: nothing is shared before the user agrees
  /** In minutes; -1 means never. */
  autoLockTimeout: z.number().catch(10),
  mevProtection: flag(true),
  reportErrors: flag(),
  shareAnalytics: flag(),
  sharePersonalized: flag(),
  analyticsOptInPromptAnswered: flag(),
  analyticsConsentRecord: z
    .custom<ConsentRecord>(isRecord)
    .catch({ consentDate: null, privacyPolicyVersion: null }),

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
  devicesModelList: z.array(z.enum(DEVICE_MODEL_IDS)).catch([]),
  /** The step of the USB help to open, while there is one. */
  usbTroubleshootingIndex: z.int().nullable().catch(null),

  // What the user has seen and need not see again
  dismissedBanners: texts(),
  dismissedDisclaimers: texts(),
  dismissedContentCards: times(),
  /** Cards seen without consent, by the time at which they end or, without one, were seen. */
  anonymousUserNotifications: times(),
  hasDismissedContactsFeatureIntroduction: flag(),
  productTourCompleted: flag(),
  hasSeenQ2Tour: flag(),
  hasSeenQ3Tour: flag(),
  /** Of the modal that offers a larger device. The time is in milliseconds. */
  upsellFrequency: z
    .object({ retriesModal: z.number(), lastSeenAt: z.number().nullable() })
    .catch({ retriesModal: 0, lastSeenAt: null }),
  shouldDisplayMemoTagInfo: flag(true),
  doNotAskAgainSkipMemo: flag(),

  // What waits for the user
  showClearCacheBanner: flag(),
  /** A deep link that came while the wallet could not open it. */
  deepLinkUrl: z.string().nullable().catch(null),

  /** Set by the user, by the name of the environment variable. */
  experimentalValues: z.record(z.string(), z.unknown()).catch({}),

  // Developer mode
  developerMode: flag(),
  allowDebugApps: flag(),
  allowExperimentalApps: flag(),
  catalogProvider: z.string().catch('production'),
})

function isDevice(value: unknown): boolean {
  return isRecord(value) && isDeviceModelId(value.modelId)
}
