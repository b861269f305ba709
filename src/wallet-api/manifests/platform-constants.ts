const buySellAppId = 'buy-sell-ui'
const cardAppId = 'card-program'

/** Apps that are shown as ways to buy and sell. */
export const BUY_SELL_UI_APP_IDS = ['multibuy-v2', buySellAppId, cardAppId]

export const PLATFORM_CONSTANTS = {
  BUY_SELL_UI_APP_ID: buySellAppId,
  CARD_APP_ID: cardAppId,
  WALLET_CONNECT_APP_ID: 'taliso-wallet-connect',
  DISCLAIMER_ID: 'PlatformAppDisclaimer',
  /** How the catalogue finds an app by what was typed. */
  SEARCH_OPTIONS: { keys: ['name', 'categories'], threshold: 0.1 },
  /** A web address in what was typed, also without its scheme. */
  WEB_ADDRESS: /[-a-z0-9@:%._+~#=]{1,256}\.[a-z0-9()]{1,6}\b[-a-z0-9()@:%_+.~#?&/=]*/i,
} as const

/** Has a page of its own, with the dialogs that it needs. */
export const PERPS_APP_ID = 'perps-kova-app'
export const PERPS_PROVIDER_IDS = ['swapkit_hyperliquid', 'hypercore']
