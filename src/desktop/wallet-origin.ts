/** The wallet's page has an origin that exists nowhere: its requests never leave the machine. */
export const WALLET_ORIGIN = 'https://app.wallet.internal'

/** By it the browser parts what embedded pages store from what they store elsewhere. */
export const WALLET_SITE = 'https://wallet.internal'
