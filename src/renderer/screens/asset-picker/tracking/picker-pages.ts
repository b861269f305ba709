/** What analytics call the pages around the asset picker. The last three are pages that open it. */
export const MODULAR_DRAWER_PAGE = {
  MODULAR_ASSET_SELECTION: 'Asset Selection',
  MODULAR_NETWORK_SELECTION: 'Network Selection',
  MODULAR_ACCOUNT_SELECTION: 'Account Selection',
  FUND_ACCOUNT_LIST: 'Fund Account Drawer List',
  ACCOUNTS_PAGE: 'Accounts',
  CRYPTOS_PAGE: 'Cryptos',
  ASSET_DETAIL: 'Asset',
} as const
