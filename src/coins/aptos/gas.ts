import type { Fees } from '#core/model/coin-api.ts'
import type { EstimateErrors, GasOptions } from './transaction.ts'

export type Gas = { maxGas: bigint; gasPrice: bigint }

export const DEFAULT_MAX_GAS = 200n
/** Octas for a unit of gas, which is also the least that the chain takes. */
export const DEFAULT_GAS_PRICE = 100n

export type FeeParameters = { options?: GasOptions; errors?: EstimateErrors; isUnknown?: boolean }

export function toFees(
  { maxGas, gasPrice }: Gas,
  parameters: Omit<FeeParameters, 'options'> = {},
): Fees {
  const options = { maxGasAmount: String(maxGas), gasUnitPrice: String(gasPrice) }
  return { value: maxGas * gasPrice, parameters: { errors: {}, ...parameters, options } }
}

/** Of a fee that nobody has estimated, only the sum is known. */
export function readGas(fees: Fees | undefined): Gas {
  const { options } = (fees?.parameters ?? {}) as FeeParameters
  if (options) {
    return { maxGas: BigInt(options.maxGasAmount), gasPrice: BigInt(options.gasUnitPrice) }
  }
  const maxGas = fees ? fees.value / DEFAULT_GAS_PRICE : DEFAULT_MAX_GAS
  return { maxGas, gasPrice: DEFAULT_GAS_PRICE }
}
