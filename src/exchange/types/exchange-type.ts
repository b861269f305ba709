/** As the device's Exchange app numbers them. Embedded apps use the names. */
export const ExchangeType = {
  SWAP: 0,
  SELL: 1,
  FUND: 2,
  0: 'SWAP',
  1: 'SELL',
  2: 'FUND',
} as const
export type ExchangeType = 0 | 1 | 2
export type ExchangeTypeName = (typeof ExchangeType)[ExchangeType]
