import { actions } from './actions.ts'
import { arrows } from './arrows.ts'
import { content } from './content.ts'
import { devices } from './devices.ts'
import { money } from './money.ts'
import { people } from './people.ts'
import type { Pictogram } from './pictogram.tsx'
import { shapes } from './shapes.ts'
import { status } from './status.ts'

const tables = {
  ...actions,
  ...arrows,
  ...content,
  ...devices,
  ...money,
  ...people,
  ...shapes,
  ...status,
}

export type PictogramName = keyof typeof tables

/** Every line drawing of the product by name. Both kits take their icons from here. */
export const pictograms: Record<PictogramName, Pictogram> = tables

/** One icon for each pictogram, made by a kit's own factory. */
export function mapPictograms<T>(
  create: (pictogram: Pictogram, name: PictogramName) => T,
): Record<PictogramName, T> {
  const names = Object.keys(pictograms) as PictogramName[]
  const icons = names.map(name => [name, create(pictograms[name], name)])
  return Object.fromEntries(icons)
}
