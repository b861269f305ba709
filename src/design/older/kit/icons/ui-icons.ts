import { mapPictograms } from '../../../pictograms/pictograms.ts'
import type { FillIcon } from './fill-icons.tsx'
import { createLineIcon } from './line-icon.tsx'

const icons = mapPictograms(createLineIcon)

/** Names that only this kit has. */
const alsoCalled = {
  CheckAlone: icons.Check,
  EyeNone: icons.EyeOff,
  Info: icons.Information,
  Pen: icons.PenEdit,
}

/** The kit's icons by name and weight, such as `CheckMedium`. */
export const uiIcons: Record<string, FillIcon> = Object.fromEntries(
  Object.entries({ ...icons, ...alsoCalled }).map(([name, Icon]) => [`${name}Medium`, Icon]),
)
