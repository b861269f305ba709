import type {
  AssetsConfiguration,
  ModularDrawerConfiguration,
  NetworksConfiguration,
} from '../opening/picker-configuration.ts'

/** What the rows of a list showed when something happened, for analytics. */
export type FeatureOptions = {
  formatAssetConfig?: boolean
  formatNetworkConfig?: boolean
  assetsConfig?: ModularDrawerConfiguration['assets']
  networksConfig?: ModularDrawerConfiguration['networks']
}

export function describeFeatures(options: FeatureOptions): Record<string, unknown> {
  return {
    ...(options.formatAssetConfig && {
      asset_component_features: getAssetComponentFeatures(options.assetsConfig),
    }),
    ...(options.formatNetworkConfig && {
      network_component_features: getNetworkComponentFeatures(options.networksConfig),
    }),
  }
}

export function getAssetComponentFeatures(assets: AssetsConfiguration = {}) {
  const { filter, leftElement, rightElement } = assets
  return {
    balance: rightElement === 'balance',
    market_trend: rightElement === 'marketTrend',
    apy: leftElement === 'apy',
    filter: filter === 'topNetworks',
  }
}

export function getNetworkComponentFeatures(networks: NetworksConfiguration = {}) {
  const { leftElement, rightElement } = networks
  return {
    balance: rightElement === 'balance',
    numberOfAccounts: leftElement === 'numberOfAccounts',
    numberOfAccountsAndApy: leftElement === 'numberOfAccountsAndApy',
  }
}
