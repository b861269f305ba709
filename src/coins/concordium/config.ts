const shared = {
  status: { type: 'active' },
  unit: { name: 'ccd', code: 'CCD', magnitude: 6 },
  proxyUrl: '',
  minReserve: 0,
  enableTokens: false,
}

/** For the family's descriptor. */
export const concordiumConfigDefaults = {
  config_currency_concordium: { ...shared, name: 'Concordium', networkType: 'mainnet' },
  config_currency_concordium_testnet: {
    ...shared,
    name: 'Concordium (Testnet)',
    networkType: 'testnet',
  },
}
