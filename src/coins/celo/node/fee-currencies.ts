export type FeeCurrency = {
  /** Of the token, in lower case. */
  contractAddress: string
  /** Stands in for a token with few decimals: the chain reckons fees with 18. */
  adapterAddress?: string
  /** Units of the chain's reckoning in one unit of the token. */
  scale: bigint
}

const SIX_DECIMALS = 10n ** 12n

/** Tokens that Celo takes for its fees. */
export const feeCurrencies: readonly FeeCurrency[] = [
  // cUSD, cEUR, cREAL
  { contractAddress: '0x765de816845861e75a25fca122bb6898b8b1282a', scale: 1n },
  { contractAddress: '0xd8763cba276a3738e6de85b4b3bf5fded6d6ca73', scale: 1n },
  { contractAddress: '0xe8537a3d056da446677b9e9d6c5db704eaab4787', scale: 1n },
  // USDC, USDT
  {
    contractAddress: '0xceba9300f2b948710d2653dd7b07f33a8b32118c',
    adapterAddress: '0x2f25deb3848c207fc8e0c34035b3ba7fc157602b',
    scale: SIX_DECIMALS,
  },
  {
    contractAddress: '0x48065fbbe25f71c9282ddf5e1cd6d6a887483d5e',
    adapterAddress: '0x0e2a3e05bc9a16f5292a6170456a710cb89c6f72',
    scale: SIX_DECIMALS,
  },
]

/** By either of its addresses, in any case. */
export function findFeeToken(address: string | null | undefined): FeeCurrency | undefined {
  const asked = address?.toLowerCase()
  return feeCurrencies.find(
    ({ contractAddress, adapterAddress }) => asked === contractAddress || asked === adapterAddress,
  )
}

/** What the chain reckoned, in units of the token: it never takes less than it is owed. */
export function toTokenUnits(fee: bigint, feeCurrency: string): bigint {
  const scale = findFeeToken(feeCurrency)?.scale ?? 1n
  return (fee + scale - 1n) / scale
}
