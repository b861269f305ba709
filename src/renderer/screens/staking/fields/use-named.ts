import type { Account } from '#core/model/account.ts'
import { useValidators } from '../use-validators.tsx'
import type { PositionChoice } from './position-select.tsx'

/** Positions with the names and pictures of their validators. */
export function useNamed({ currency }: Account, positions: PositionChoice[]): PositionChoice[] {
  const { nameOf, iconOf } = useValidators(currency.id)
  return positions.map(position => ({
    ...position,
    name: nameOf(position.id),
    icon: iconOf(position.id),
  }))
}
