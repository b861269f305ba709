/** In yoctoNEAR: what is less is lost in the pools' rounding. */
export const STAKING_THRESHOLD = 10n ** 19n - 10n

/** Attached to every call of a pool. */
export const STAKING_GAS = 50_000_000_000_000n

/** What the call itself takes beside it. */
const EXTRA_GAS = 5_000_000_000_000n

export type GasPrices = {
  /** Of a unit of gas, in yoctoNEAR. */
  gasPrice: bigint
  minGasPurchasePrice: bigint
}

/** Until a node has told others. */
const usualPrices: GasPrices = { gasPrice: 10n ** 8n, minGasPurchasePrice: 10n ** 9n }

/** The most that a call of a pool costs; the chain gives back what it does not use. */
export function getNearStakingFees({ gasPrice, minGasPurchasePrice } = usualPrices): bigint {
  const price = gasPrice > minGasPurchasePrice ? gasPrice : minGasPurchasePrice
  return (STAKING_GAS + EXTRA_GAS) * price
}
