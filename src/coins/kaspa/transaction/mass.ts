import { BigNumber } from '#core/amounts/big-number.ts'

/** Grams: what the network counts a transaction's size and work in. */
const BASE_MASS = 506
const BASE_MASS_WITH_CHANGE = 918
const INPUT_MASS = 1118
const LONG_RECIPIENT_MASS = 11

export function estimateKaspaMass(
  inputCount: number,
  withChange: boolean,
  isLongRecipient = false,
): number {
  const base = withChange ? BASE_MASS_WITH_CHANGE : BASE_MASS
  return base + INPUT_MASS * inputCount + (isLongRecipient ? LONG_RECIPIENT_MASS : 0)
}

/** A rate may have a fraction, an amount of money may not. */
export function feeForMass(mass: number, feeRate: BigNumber.Value): BigNumber {
  return new BigNumber(mass).times(feeRate).integerValue(BigNumber.ROUND_CEIL)
}

const STORAGE_COST = new BigNumber(10).pow(12)
export const MAX_STORAGE_MASS = 100_000

/** What a transaction adds to the data that every node keeps (KIP-9): small outputs cost the most. */
export function computeStorageMass(inputs: BigNumber[], outputs: BigNumber[]): number {
  const costOf = (amounts: BigNumber[]) =>
    BigNumber.sum(0, ...amounts.map(amount => STORAGE_COST.idiv(amount)))
  const isSmall =
    outputs.length === 1 || inputs.length === 1 || (inputs.length === 2 && outputs.length === 2)
  const average = BigNumber.sum(0, ...inputs).idiv(inputs.length)
  const saved = isSmall ? costOf(inputs) : STORAGE_COST.idiv(average).times(inputs.length)
  return BigNumber.max(0, costOf(outputs).minus(saved)).toNumber()
}
