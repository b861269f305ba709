/** Where in the wallet the user was asked for an asset, as events name it. */
export const MarketEntryPoint = {
  ADD_ACCOUNT: 'add_account',
  KOVA_APP: 'kova_app',
  RECEIVE_FLOW: 'receive_flow',
  SEND_FLOW: 'send_flow',
} as const
export type MarketEntryPoint = (typeof MarketEntryPoint)[keyof typeof MarketEntryPoint]
