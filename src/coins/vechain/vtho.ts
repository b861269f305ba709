import type { TokenCurrency } from '#core/currencies/currency.ts'

/** The token that pays all fees. Whoever holds it has it beside their VET. */
export const vtho: TokenCurrency = {
  type: 'TokenCurrency',
  id: 'vechain/vip180/vtho',
  name: 'VeThor',
  ticker: 'VTHO',
  units: [{ name: 'VTHO', code: 'VTHO', magnitude: 18 }],
  contractAddress: '0x0000000000000000000000000000456E65726779',
  parentCurrencyId: 'vechain',
  tokenType: 'vip180',
}

export const vthoAsset = { type: vtho.tokenType, assetReference: vtho.contractAddress }
