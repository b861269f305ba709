import type { ComponentPropsWithRef, MouseEvent, ReactNode } from 'react'
import { InteractiveIcon, type InteractiveIconProps } from '../controls/interactive-icon.tsx'
import { cn } from '../foundations/class-names.ts'
import { useKitText } from '../foundations/kit-text.ts'
import {
  ChevronAscending,
  ChevronDescending,
  ChevronUpDown,
  Information,
} from '../icons/icon-set.tsx'
import type { Breakpoint, TableAlign } from './table-settings.ts'

const hiddenBelow: Record<Breakpoint, string> = {
  xs: 'hidden xs:table-cell',
  sm: 'hidden sm:table-cell',
  md: 'hidden md:table-cell',
  lg: 'hidden lg:table-cell',
  xl: 'hidden xl:table-cell',
  '2xl': 'hidden 2xl:table-cell',
}

/** Cuts a long text but not the focus ring of what stands in its place. */
const cutText = 'min-w-0 overflow-clip text-ellipsis whitespace-nowrap [overflow-clip-margin:6px]'

type Place = { hideBelow?: Breakpoint | undefined; align?: TableAlign | undefined }

export type TableCellProps = Omit<ComponentPropsWithRef<'td'>, 'align'> & Place

export const TableCell = ({
  hideBelow,
  align = 'start',
  className,
  children,
  ...attributes
}: TableCellProps) => (
  <td
    className={cn(
      'h-64 truncate p-12 body-3 text-base first:rounded-l-md last:rounded-r-md',
      hideBelow && hiddenBelow[hideBelow],
      className,
    )}
    {...attributes}
  >
    <div
      className={cn(
        'flex h-full w-full items-center',
        align === 'end' ? 'justify-end text-end' : 'justify-start text-start',
      )}
    >
      <div className={cutText}>{children}</div>
    </div>
  </td>
)

export type TableHeaderCellProps = Omit<ComponentPropsWithRef<'th'>, 'align'> &
  Place & {
    /** Shows while the pointer is over the cell, such as a `TableInfoIcon`. */
    trailingContent?: ReactNode
  }

export const TableHeaderCell = ({
  scope = 'col',
  hideBelow,
  align = 'start',
  trailingContent,
  className,
  children,
  ...attributes
}: TableHeaderCellProps) => (
  <th
    scope={scope}
    className={cn(
      'group/header-cell h-40 truncate p-12 body-3 text-base',
      hideBelow && hiddenBelow[hideBelow],
      className,
    )}
    {...attributes}
  >
    <div className={cn('flex items-center gap-4', align === 'end' && 'justify-end')}>
      <div className={cn(cutText, align === 'end' && 'order-last')}>{children}</div>
      {trailingContent && (
        <div className={cn('-my-2 flex shrink-0 items-center', shownOnHover)}>
          {trailingContent}
        </div>
      )}
    </div>
  </th>
)

const shownOnHover =
  'opacity-0 transition-opacity group-focus-within/header-cell:opacity-100 group-hover/header-cell:opacity-100'

export type SortDirection = 'asc' | 'desc'

const sortIcons = { asc: ChevronAscending, desc: ChevronDescending }

export type TableSortButtonProps = ComponentPropsWithRef<'button'> & {
  /** Absent while the table is sorted by something else. */
  sortDirection?: SortDirection | undefined
  align?: TableAlign | undefined
  onToggleSort?(next: SortDirection): void
}

export function TableSortButton({
  sortDirection,
  align = 'start',
  onToggleSort,
  onClick,
  className,
  children,
  ...attributes
}: TableSortButtonProps) {
  const t = useKitText()
  const Icon = sortDirection ? sortIcons[sortDirection] : ChevronUpDown
  const toggle = (event: MouseEvent<HTMLButtonElement>) => {
    onClick?.(event)
    onToggleSort?.(sortDirection === 'asc' ? 'desc' : 'asc')
  }
  return (
    <button
      type="button"
      onClick={toggle}
      className={cn(
        'flex max-w-full cursor-pointer items-center gap-4 rounded-xs outline-offset-2 outline-focus focus-visible:outline-2',
        align === 'end' && 'flex-row-reverse',
        className,
      )}
      {...attributes}
    >
      <span className="truncate">{children}</span>
      {sortDirection && (
        <span className="sr-only">{t(`components.table.${sortDirection}AriaLabel`)}</span>
      )}
      <Icon size={20} className={cn('-my-2', !sortDirection && shownOnHover)} />
    </button>
  )
}

export type TableInfoIconProps = Omit<InteractiveIconProps, 'icon' | 'iconType' | 'size'>

/** Opens the tooltip that explains a column. */
export const TableInfoIcon = (attributes: TableInfoIconProps) => (
  <InteractiveIcon iconType="filled" icon={Information} size={20} {...attributes} />
)
