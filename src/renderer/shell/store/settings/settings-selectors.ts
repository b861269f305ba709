import { createSelector } from '@reduxjs/toolkit'
import { listUsualFiats } from '#core/countervalues/supported-fiats.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { LANGUAGES, type LanguageId } from '#renderer/shell/i18n/languages.ts'
import { languagesWithTexts } from '#renderer/shell/i18n/translations.ts'
import type { RendererState } from '../renderer-state.ts'
import type { SettingsState } from './settings-state.ts'

const read =
  <Field extends keyof SettingsState>(field: Field) =>
  ({ settings }: RendererState): SettingsState[Field] =>
    settings[field]

/** Null follows the system. */
export const themeChoiceSelector = read('theme')
export const discreetModeSelector = read('discreetMode')
export const countervalueFirstSelector = read('countervalueFirst')
export const sidebarCollapsedSelector = read('sidebarCollapsed')
export const timeRangeSelector = read('selectedTimeRange')
export const accountsModeSelector = read('accountsMode')
export const orderAccountsSelector = read('orderAccounts')
export const starredMarketCoinsSelector = read('starredMarketCoins')

export const hideEmptyTokenAccountsSelector = read('hideEmptyTokenAccounts')
export const shouldFilterTokenOpsSelector = read('filterTokenOperationsZeroAmount')
export const hideSmallValueTokenOperationsSelector = read('hideSmallValueTokenOperations')
export const blacklistedTokenIdsSelector = read('blacklistedTokenIds')

export const autoLockTimeoutSelector = read('autoLockTimeout')
export const mevProtectionSelector = read('mevProtection')
export const monitoringConsentSelector = read('reportErrors')
export const analyticsConsentSelector = read('shareAnalytics')
export const personalizedRecommendationsSelector = read('sharePersonalized')
export const analyticsOptInPromptAnsweredSelector = read('analyticsOptInPromptAnswered')
export const analyticsConsentRecordSelector = read('analyticsConsentRecord')

export const hasCompletedOnboardingSelector = read('hasCompletedOnboarding')
export const onboardingUseCaseSelector = read('onboardingUseCase')
export const hasRedirectedToPostOnboardingSelector = read('hasRedirectedToPostOnboarding')
export const hasBeenUpsoldRestovaSelector = read('hasBeenUpsoldRestova')
export const restovaClickedSelector = read('restovaClicked')
export const lastSeenDeviceSelector = read('lastSeenDevice')
export const lastConnectedDeviceSelector = read('lastConnectedDevice')
export const usedDeviceModelIdsSelector = read('devicesModelList')
export const usbTroubleshootingIndexSelector = read('usbTroubleshootingIndex')

export const dismissedBannersSelector = read('dismissedBanners')
export const dismissedDisclaimersSelector = read('dismissedDisclaimers')
export const dismissedContentCardsSelector = read('dismissedContentCards')
export const anonymousUserNotificationsSelector = read('anonymousUserNotifications')
export const hasDismissedContactsFeatureIntroductionSelector = read(
  'hasDismissedContactsFeatureIntroduction',
)
export const productTourCompletedSelector = read('productTourCompleted')
export const productTourQ2DoneSelector = read('hasSeenQ2Tour')
export const releaseTourQ3DoneSelector = read('hasSeenQ3Tour')
export const upsellFrequencySelector = read('upsellFrequency')
export const shouldDisplayMemoTagInfoSelector = read('shouldDisplayMemoTagInfo')
export const doNotAskAgainSkipMemoSelector = read('doNotAskAgainSkipMemo')

export const cleanCacheBannerSelector = read('showClearCacheBanner')
export const deepLinkUrlSelector = read('deepLinkUrl')

export const developerModeSelector = read('developerMode')
export const allowDebugAppsSelector = read('allowDebugApps')
export const allowExperimentalAppsSelector = read('allowExperimentalApps')
export const queryDevtoolsSelector = read('queryDevtools')
export const catalogProviderSelector = read('catalogProvider')
export const experimentalValuesSelector = read('experimentalValues')

/** The scheme to draw in. */
export function themeSelector({ settings, application }: RendererState): 'light' | 'dark' {
  return settings.theme ?? (application.osDarkMode ? 'dark' : 'light')
}

export function languageSelector({ settings, application }: RendererState): LanguageId {
  return settings.language ?? application.osLanguage.language
}

/** The chosen language, in the user's region if that speaks it. Embedded apps may have texts in it. */
export function userLocaleSelector(state: RendererState): string {
  const language = languageSelector(state)
  const { language: osLanguage, region } = state.application.osLanguage
  const isRegion = region !== null && /^[A-Z]{2}$/.test(region)
  return isRegion && language === osLanguage ? `${language}-${region}` : LANGUAGES[language].locale
}

/** How dates and amounts are written: the words as in the texts, the rest as in the user's region. */
export const localeSelector = createSelector([userLocaleSelector], locale => {
  const [language, region] = locale.split('-')
  if (languagesWithTexts.some(id => id === language)) return locale
  const digits = writeSample(locale)
  const candidates = [`en-${region}`, ...europeanEnglish]
  return candidates.find(english => writeSample(english) === digits) ?? locale
})

/** For regions whose English no browser knows: 1.234,5 or 1 234,5 or 1’234.5, and the day comes first. */
const europeanEnglish = ['en-DE', 'en-SE', 'en-CH']

const writeSample = (locale: string) => (1234567.5).toLocaleString(locale).replace(/\s/g, ' ')

const dollar = findFiatCurrency('USD') as FiatCurrency

export function counterValueCurrencySelector({ settings }: RendererState): FiatCurrency {
  return findFiatCurrency(settings.counterValue) ?? dollar
}

export const counterValueOptionsSelector = createSelector(
  [({ supportedFiats }: RendererState) => supportedFiats.fiats],
  fiats =>
    (fiats ?? listUsualFiats()).map(currency => ({
      value: currency.ticker,
      label: `${currency.name} (${currency.ticker})`,
      currency,
    })),
)

/** Unlike the device, it stays the same when that is connected again. */
export function lastConnectedModelIdSelector(state: RendererState): DeviceModelId | undefined {
  return lastConnectedDeviceSelector(state)?.modelId
}

/** What pictures show while no device is connected. */
export function shownModelIdSelector(state: RendererState): DeviceModelId {
  return lastSeenDeviceSelector(state)?.modelId ?? lastConnectedModelIdSelector(state) ?? 'pelloA'
}

/** Whether this person has a device at all. */
export function hasOnboardedDeviceSelector({ settings }: RendererState): boolean {
  return settings.hasCompletedOnboarding || settings.lastOnboardedDevice !== null
}
