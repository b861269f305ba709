import type { Unit, Units } from './currency.ts'

export const mapUnits = ([first, ...others]: Units, change: (unit: Unit) => Unit): Units => [
  change(first),
  ...others.map(change),
]
