/** For the family's descriptor. The explorer is the Horizon server. */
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

export type StellarConfig = (typeof stellarConfigDefaults)['config_currency_stellar']

/** In stroops: each account keeps two of them, and one more for each thing that it has on the ledger. */
export const BASE_RESERVE = 5_000_000n

/** In stroops: the ledger takes no less for an operation. */
export const BASE_FEE = 100n

/** Of the coin and of every asset. */
export const DECIMALS = 7

/** Somebody with an account, to estimate fees with before the user has named a recipient. */
export const STELLAR_ESTIMATION_RECIPIENT =
  'GDYPMQMYW2JTLPWAUAHIDY3E4VHP5SGTFC5SMA45L7ZPOTHWQ2PHEW3E'

/** The address of the key that is all zeros. */
export const BURN_ADDRESS = 'GAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAWHF'

/** The name of the public network, which is signed along. */
export const NETWORK_NAME = 'Public Global Stellar Network ; September 2015'
