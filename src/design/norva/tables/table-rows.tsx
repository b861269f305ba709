import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { getClickableProps } from '../foundations/clickable-props.ts'
import { LoadingSpinner } from '../media/loading-spinner.tsx'
import { Spot } from '../media/spot.tsx'
import { layoutSteps, useTableSettings } from './table-settings.ts'

export type TableRowProps = ComponentPropsWithRef<'tr'> & {
  /** Answers clicks, and has the focus and the keys of a button. */
  clickable?: boolean
  /** Marks the row whose details are shown. */
  active?: boolean
}

export const TableRow = ({
  clickable = false,
  active = false,
  onClick,
  className,
  ...attributes
}: TableRowProps) => (
  <tr
    aria-current={active || undefined}
    {...(clickable ? getClickableProps({ onClick: onClick ?? ignore }) : { onClick })}
    // A button would hide its cells, and what can be pressed in them, from screen readers.
    role={clickable ? 'row' : undefined}
    className={cn(
      active && 'bg-muted-transparent',
      clickable && [
        'cursor-pointer rounded-md outline-none select-none focus-visible:ring-2 focus-visible:ring-focus focus-visible:ring-inset',
        active
          ? 'hover:bg-muted-transparent-hover active:bg-muted-transparent-pressed'
          : 'hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
      ],
      className,
    )}
    {...attributes}
  />
)

const ignore = () => {}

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
