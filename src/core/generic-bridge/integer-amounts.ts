import { BigNumber } from '#core/amounts/big-number.ts'

// Accounts count in decimals, chains in big integers.

export function toBigInt(amount: BigNumber): bigint {
  return BigInt(amount.toFixed(0, BigNumber.ROUND_DOWN))
}

export const positive = (amount: bigint): bigint => (amount > 0n ? amount : 0n)

export function toBigNumber(amount: bigint): BigNumber {
  return new BigNumber(amount.toString())
}
