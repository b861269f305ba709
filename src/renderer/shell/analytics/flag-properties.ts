import type { FeatureFlag, FeatureId, FeatureParams } from '#core/feature-flags/feature-flag.ts'
import { resolveStakeProgramsForVersion } from '#renderer/shell/stake-programs/stake-programs.ts'

/** Reads a flag as the wallet resolves it now. */
export type AnalyticsFlagReader = <Id extends FeatureId>(id: Id) => FeatureFlag<FeatureParams<Id>>

const NOT_LOADED = 'flag not loaded'

export function getFlagSuperProperties(readFlag: AnalyticsFlagReader, appVersion: string) {
  const additionalCoins = readFlag('fetchAdditionalCoins')
  const batch = additionalCoins.enabled ? additionalCoins.params?.batch : undefined
  const ethProviders = readFlag('ethStakingProviders')
  const providers = ethProviders.enabled ? ethProviders.params?.listProvider : undefined
  const programs = resolveStakeProgramsForVersion(readFlag('stakePrograms'), appVersion)
  const { list, redirects } = programs.params
  const partners = Object.keys(redirects)
  const platformOf = (...currencyIds: string[]) =>
    currencyIds.map(id => programs.enabled && redirects[id]?.platform).find(Boolean) || 'inactive'
  return {
    isBatch1Enabled: batch === 1,
    isBatch2Enabled: batch === 2,
    isBatch3Enabled: batch === 3,
    stakingProvidersEnabled: providers?.length || NOT_LOADED,
    kfbCard: readFlag('kfbCard').enabled,
    kfbSwapKovaAppOnPortfolio: readFlag('kfbSwapKovaAppOnPortfolio').enabled,
    kfbSwapKovaAppOnAsset: readFlag('kfbSwapKovaAppOnAsset').enabled,
    borrowFeature: readFlag('kfbBorrowKovaApp').enabled,
    stableSavings: readFlag('stableSavings').enabled,
    kfbEarnCtaOnMobile: readFlag('kfbEarnCtaOnMobile').enabled,
    // The app that puts these assets to work.
    stablecoinYield: platformOf('ethereum/erc20/usd__coin', 'ethereum/erc20/usd_tether__erc20_'),
    bitcoinYield: platformOf('bitcoin'),
    ethDepositScreen: platformOf('ethereum'),
    stakingCurrenciesEnabled: programs.enabled && list.length ? list : NOT_LOADED,
    partnerStakingCurrenciesEnabled: programs.enabled && partners.length ? partners : NOT_LOADED,
  }
}

export function getModularDrawerProperties(readFlag: AnalyticsFlagReader) {
  const { enabled, params = {} } = readFlag('zvkModularDrawer')
  return {
    rollout_phase: 'INC2',
    isEnabled: enabled,
    add_account: params.add_account ?? false,
    kova_app: params.kova_app ?? false,
    kova_apps_allowlist: params.kova_apps_allowlist,
    kova_apps_blocklist: params.kova_apps_blocklist,
    receive_flow: params.receive_flow ?? false,
    send_flow: params.send_flow ?? false,
    isModularizationEnabled: params.enableModularization ?? false,
    enableDialogDesktop: params.enableDialogDesktop ?? false,
  }
}

export function getWallet40Properties(readFlag: AnalyticsFlagReader) {
  const { enabled, params = {} } = readFlag('zvwWallet40')
  return {
    isEnabled: enabled,
    lazyOnboarding: params.lazyOnboarding ?? false,
    assetSection: params.assetSection ?? false,
    brazePlacement: params.brazePlacement ?? false,
    operationsList: true,
    myWallet: true,
    assetDiscoverability: params.assetDiscoverability ?? false,
    aggregatedAssets: params.aggregatedAssets ?? false,
    earnUpselling: params.earnUpselling ?? false,
    earnSimulator: params.earnSimulator ?? false,
  }
}

export function getVariantFlagProperties(readFlag: AnalyticsFlagReader) {
  const transferText = readFlag('zvjTransferButtonCopyVariant')
  const deviceIntent = readFlag('zvjWalletApiDeviceIntentSign')
  const { enabled: hasBanner } = readFlag('kfbEarnTransactionSuccessBanner')
  return {
    zvjTransferButtonCopyVariantEnabled: transferText.enabled,
    zvjTransferButtonCopyVariant: transferText.params?.variantId,
    zvjWalletApiDeviceIntentSignEnabled: deviceIntent.enabled,
    zvjWalletApiDeviceIntentSignVariant: deviceIntent.params?.variantId,
    kfbEarnTransactionSuccessBannerEnabled: hasBanner,
    kfbEarnTransactionSuccessBanner: `kfbEarnTransactionSuccessBanner${hasBanner ? 'Enabled' : 'Disabled'}`,
  }
}
