import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { LoadingSpinner } from '../media/loading-spinner.tsx'
import { Spot } from '../media/spot.tsx'
import { layoutSteps, useTableSettings } from './table-settings.ts'

export type TableRowProps = ComponentPropsWithRef<'tr'> & {
  /** Answers clicks. Keyboards and screen readers get to it by the `RowButton` in one of its cells. */
  clickable?: boolean
  /** Marks the row whose details are shown. */
  active?: boolean
}

export const TableRow = ({
  clickable = false,
  active = false,
  className,
  ...attributes
}: TableRowProps) => (
  <tr
    aria-current={active || undefined}
    className={cn(
      active && 'bg-muted-transparent',
      clickable && [
        'cursor-pointer rounded-md select-none',
        showsButtonFocus,
        active
          ? 'hover:bg-muted-transparent-hover active:bg-muted-transparent-pressed'
          : 'hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
      ],
      className,
    )}
    {...attributes}
  />
)

/** For a row: the ring of the `RowButton` in it. */
export const showsButtonFocus =
  'has-[[data-row-button]:focus-visible]:ring-2 has-[[data-row-button]:focus-visible]:ring-focus has-[[data-row-button]:focus-visible]:ring-inset'

/** The name of what a row opens. Its click goes on to the row, whose cells stay cells for all. */
export const RowButton = ({ className, ...attributes }: ComponentPropsWithRef<'button'>) => (
  <button
    type="button"
    data-row-button=""
    className={cn('block max-w-full cursor-pointer truncate text-start outline-none', className)}
    {...attributes}
  />
)

const headerBackgrounds = { 'no-background': 'bg-canvas', plain: 'bg-surface' }

export type TableHeaderRowProps = ComponentPropsWithRef<'tr'> & {
  /** Stays at the top while the rows scroll. */
  stickyHeader?: boolean
}

export function TableHeaderRow({
  stickyHeader = true,
  className,
  ...attributes
}: TableHeaderRowProps) {
  const { appearance } = useTableSettings({ consumerName: 'TableHeaderRow', contextRequired: true })
  return (
    <tr
      className={cn(
        headerBackgrounds[appearance],
        stickyHeader && 'sticky top-0 z-table-header',
        className,
      )}
      {...attributes}
    />
  )
}

export type TableGroupHeaderRowProps = ComponentPropsWithRef<'tr'> & { colSpan?: number }

/** Names the rows that follow it. */
export function TableGroupHeaderRow({
  colSpan = 1,
  className,
  children,
  ...attributes
}: TableGroupHeaderRowProps) {
  const { appearance, horizontalLayout } = useTableSettings({
    consumerName: 'TableGroupHeaderRow',
    contextRequired: true,
  })
  const scrolls = layoutSteps(horizontalLayout).some(([, { type }]) => type === 'scroll')
  return (
    <tr className={cn('relative h-40', className)} {...attributes}>
      {/* Out of the column grid: among the spanned columns some may be hidden on narrow pages. */}
      <td colSpan={colSpan} className="absolute inset-x-0 top-4">
        <div
          className={cn(
            'flex h-32 w-full items-center bg-muted px-12 body-3 text-base',
            appearance === 'no-background' && 'rounded-sm',
          )}
        >
          {scrolls ? (
            <div className="sticky start-12 flex min-w-0 items-center">{children}</div>
          ) : (
            children
          )}
        </div>
      </td>
    </tr>
  )
}

export type TableLoadingRowProps = Omit<ComponentPropsWithRef<'div'>, 'children'>

/** Stands below the table itself while more rows load. */
export function TableLoadingRow({ className, ...attributes }: TableLoadingRowProps) {
  const { loading } = useTableSettings({ consumerName: 'TableLoadingRow', contextRequired: true })
  if (!loading) return null
  return (
    <div
      className={cn('sticky start-0 flex h-80 w-full items-center justify-center p-12', className)}
      {...attributes}
    >
      <Spot icon={LoadingSpinner} size={48} />
    </div>
  )
}
