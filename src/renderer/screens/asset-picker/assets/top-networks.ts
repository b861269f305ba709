/** The networks that most people use, for callers that want a short choice. */
export const topNetworkIds = [
  'bitcoin',
  'ethereum',
  'solana',
  'ripple',
  'bsc',
  'tron',
  'cardano',
  'polygon',
  'avalanche_c_chain',
  'arbitrum',
  'optimism',
  'base',
]
