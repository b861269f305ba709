import { BigNumber } from '#core/amounts/big-number.ts'

// Sums over thousands of outputs are taken in whole numbers, which is many times as fast.

export function toSatoshis(value: BigNumber): bigint {
  return BigInt(value.toFixed())
}

export function fromSatoshis(value: bigint): BigNumber {
  return new BigNumber(value.toString())
}

export function sumValues(outputs: { value: BigNumber }[]): bigint {
  return outputs.reduce((sum, { value }) => sum + toSatoshis(value), 0n)
}
