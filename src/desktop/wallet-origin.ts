/** The wallet's page has an origin that exists nowhere: its requests never leave the machine. */
export const WALLET_ORIGIN = 'https://app.wallet.internal'
