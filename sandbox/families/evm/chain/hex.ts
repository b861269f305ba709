export type Hex = `0x${string}`

export const toQuantity = (value: bigint | number): Hex => `0x${value.toString(16)}`
