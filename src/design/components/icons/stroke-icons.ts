import type { Drawing } from './drawing.ts'
import { actionDrawings } from './drawings/actions.ts'
import { arrowDrawings } from './drawings/arrows.ts'
import { contentDrawings } from './drawings/content.ts'
import { deviceDrawings } from './drawings/devices.ts'
import { financeDrawings } from './drawings/finance.ts'
import { geometryDrawings } from './drawings/geometry.ts'
import { markDrawings } from './drawings/marks.ts'
import { statusDrawings } from './drawings/status.ts'
import { createStrokeIcon, type StrokeIcon } from './stroke-icon.tsx'

const drawings = {
  ...arrowDrawings,
  ...actionDrawings,
  ...statusDrawings,
  ...deviceDrawings,
  ...financeDrawings,
  ...contentDrawings,
  ...geometryDrawings,
  ...markDrawings,
}

export type StrokeIconName = keyof typeof drawings

/** Every line pictogram by name: `StrokeIcons.ChevronDown`. */
export const StrokeIcons = Object.fromEntries(
  Object.entries<Drawing>(drawings).map(([name, drawing]) => [name, createStrokeIcon(drawing)]),
) as Record<StrokeIconName, StrokeIcon>
