import { getLineWidth } from '../../../pictograms/line-width.ts'
import { type Pictogram, PictogramPaths } from '../../../pictograms/pictogram.tsx'
import type { FillIcon } from './fill-icons.tsx'

/** Takes its size in pixels, as the filled icons do. */
export function createLineIcon(pictogram: Pictogram): FillIcon {
  return ({ size = 16, color = 'currentColor', style }) => (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox="0 0 16 16"
      fill="none"
      style={{ color, ...style }}
    >
      <PictogramPaths pictogram={pictogram} strokeWidth={(getLineWidth(size) * 16) / size} />
    </svg>
  )
}
