/** For the family's descriptor. */
export const stellarConfigDefaults = {
  config_currency_stellar: {
    status: { type: 'active' },
    name: 'Stellar',
    unit: { name: 'Lumen', code: 'XLM', magnitude: 7 },
    explorer: { url: '', fetchLimit: 100 },
    useStaticFees: false,
    enableNetworkLogs: false,
  },
}
