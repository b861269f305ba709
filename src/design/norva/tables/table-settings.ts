import { createSafeContext } from '../foundations/safe-context.tsx'
import type { breakpoints } from '../tokens/scales.ts'

export type Breakpoint = keyof typeof breakpoints
export type TableAlign = 'start' | 'end'
export type TableAppearance = 'no-background' | 'plain'

/** How the columns take their room: all within the table's place, or scrolling sideways. */
export type TableLayoutEntry = { type: 'shrink' } | { type: 'scroll'; minWidth?: number }

export type LayoutWidth = 'base' | Breakpoint

/** One layout for every width, or one from each of these widths up. */
export type TableHorizontalLayout =
  TableLayoutEntry | Partial<Record<LayoutWidth, TableLayoutEntry>>

export type TableSettings = {
  appearance: TableAppearance
  /** More rows are on their way. */
  loading: boolean
  horizontalLayout: TableHorizontalLayout | undefined
}

const [TableSettingsProvider, useTableSettings] = createSafeContext<TableSettings>('Table')

export { TableSettingsProvider, useTableSettings }

/** The layout from each width up. */
export function layoutSteps(
  layout: TableHorizontalLayout = {},
): [from: LayoutWidth, entry: TableLayoutEntry][] {
  if ('type' in layout) return [['base', layout]]
  return (Object.keys(layout) as LayoutWidth[]).flatMap(from => {
    const entry = layout[from]
    return entry ? [[from, entry]] : []
  })
}
