import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'

/** "Polygon (chain 137)", and only the number for a chain that the wallet does not know. */
export function describeChain(chainId: number): string {
  const known = listCryptoCurrencies(true).find(
    ({ ethereumLikeInfo }) => ethereumLikeInfo?.chainId === chainId,
  )
  return known ? `${known.name} (chain ${chainId})` : `chain ${chainId}`
}
