import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import { type FeeData, GAS_SPEEDS, type GasOptions } from '../transaction.ts'

/** As estimates carry them. */
export type FeeFields = Record<keyof FeeData, bigint | null>

const names = ['gasPrice', 'maxFeePerGas', 'maxPriorityFeePerGas', 'nextBaseFee'] as const

/** Whatever is no big integer is missing. */
export function toFeeData(
  fields: Partial<Record<keyof FeeData, unknown>> | null | undefined,
): FeeData {
  return mapFields(name => {
    const value = fields?.[name]
    return typeof value === 'bigint' ? new BigNumber(value.toString()) : null
  })
}

export function toFeeFields(feeData: FeeData): FeeFields {
  return mapFields(name => {
    const value = feeData[name]
    return value ? toBigInt(value) : null
  })
}

export function mapGasOptions<From, To>(
  options: Record<keyof GasOptions, From>,
  convert: (option: From) => To,
): Record<keyof GasOptions, To> {
  const entries = GAS_SPEEDS.map(speed => [speed, convert(options[speed])] as const)
  return Object.fromEntries(entries) as Record<keyof GasOptions, To>
}

function mapFields<Value>(read: (name: keyof FeeData) => Value): Record<keyof FeeData, Value> {
  const entries = names.map(name => [name, read(name)] as const)
  return Object.fromEntries(entries) as Record<keyof FeeData, Value>
}
