import { PictogramPaths } from '../../pictograms/pictogram.tsx'
import { mapPictograms } from '../../pictograms/pictograms.ts'
import { createIcon } from './create-icon.tsx'

export const pictogramIcons = mapPictograms((pictogram, name) =>
  createIcon(name, { elements: <PictogramPaths pictogram={pictogram} /> }),
)
