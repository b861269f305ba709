import type { Account } from '#core/model/account.ts'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** Positions with the names and pictures of their providers. */
export function useNamed({ currency }: Account, positions: PositionChoice[]): PositionChoice[] {
  const { nameOf, iconOf } = useValidators(currency.id)
  return positions.map(position => ({
    ...position,
    name: nameOf(position.id),
    icon: iconOf(position.id),
  }))
}
