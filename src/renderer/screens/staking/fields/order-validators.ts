import type { ReactNode } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'

export type ValidatorChoice = {
  address: string
  /** Without one, the address stands for it. */
  name?: string | undefined
  icon?: ReactNode
  /** Below the name, such as the commission. */
  note?: ReactNode
  /** All that is staked with it, in the smallest unit. */
  stake?: BigNumber | undefined
  /** A page about it, in place of the explorer's. */
  url?: string | undefined
  disabled?: boolean | undefined
}

/** The preferred one comes first, then the largest stake. What is equal keeps its order. */
export function orderValidators(
  validators: readonly ValidatorChoice[],
  preferred: string | undefined,
): ValidatorChoice[] {
  return validators.toSorted(
    (one, other) =>
      Number(isAt(other, preferred)) - Number(isAt(one, preferred)) || compareStakes(other, one),
  )
}

/** Some chains write the same address with other capitals. */
export const isAt = ({ address }: ValidatorChoice, other: string | undefined): boolean =>
  address.toLowerCase() === other?.toLowerCase()

export function findValidators(
  validators: readonly ValidatorChoice[],
  search: string,
): ValidatorChoice[] {
  const wanted = search.trim().toLowerCase()
  return validators.filter(({ name = '', address }) =>
    [name, address].some(text => text.toLowerCase().includes(wanted)),
  )
}

function compareStakes({ stake }: ValidatorChoice, other: ValidatorChoice): number {
  if (stake && other.stake) return stake.comparedTo(other.stake) ?? 0
  return Number(!!stake) - Number(!!other.stake)
}
