import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { getOsPlatform, getOsRelease } from '#renderer/shell/bridge/system-facts.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  languageSelector,
  userLocaleSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { getBalancesByNetwork } from './balances-by-network.ts'
import {
  type AnalyticsFlagReader,
  getFlagSuperProperties,
  getModularDrawerProperties,
  getVariantFlagProperties,
  getWallet40Properties,
} from './flag-properties.ts'

/** What every event tells. No amounts and no addresses. */
export function getSuperProperties(state: RendererState): AnalyticsProperties {
  const readFlag: AnalyticsFlagReader = id => selectFeatureFlag(state, id)
  const { settings, accounts } = state
  return {
    ...getMandatoryProperties(),
    language: languageSelector(state),
    region: userLocaleSelector(state).split('-')[1],
    theme: settings.theme ?? 'light',
    counterValue: settings.counterValue,
    hasPassword: state.application.hasPassword,
    deviceModels: settings.devicesModelList,
    accountCount: accounts.length,
    balancesByNetwork: getBalancesByNetwork(accounts),
    ...getFlagSuperProperties(readFlag, APP_VERSION),
    ...getVariantFlagProperties(readFlag),
    modularDrawer: getModularDrawerProperties(readFlag),
    wallet40: getWallet40Properties(readFlag),
  }
}

/** What the few events tell that do not wait for settings. */
export function getMandatoryProperties(): AnalyticsProperties {
  return {
    appVersion: APP_VERSION,
    platform: 'desktop',
    osType: getOsPlatform(),
    osVersion: getOsRelease(),
  }
}
