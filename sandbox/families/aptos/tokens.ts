import type { TokenCurrency } from '#core/currencies/currency.ts'

const token = (
  tokenType: string,
  [name, ticker, magnitude]: [string, string, number],
  contractAddress: string,
): TokenCurrency => ({
  type: 'TokenCurrency',
  id: `aptos/${tokenType}/${contractAddress.toLowerCase()}`,
  name,
  ticker,
  units: [{ name, code: ticker, magnitude }],
  contractAddress,
  parentCurrencyId: 'aptos',
  tokenType,
})

export const usdc = token(
  'fungible_asset',
  ['USD Coin', 'USDC', 6],
  '0xbae207659db88bea0cbead6da0ed00aac12edcdda169e591cd41c94180b46f3b',
)

/** Of the older kind, whose address is the name of a type. */
export const cake = token(
  'coin',
  ['Harbour Cake', 'CAKE', 8],
  '0x159df6b7689437016108a019fd5bef736bac692b6d4a1f10c941f6fbb9a74ca6::oft::CakeOFT',
)
