import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import {
  type Breakpoint,
  type LayoutWidth,
  layoutSteps,
  useTableSettings,
} from './table-settings.ts'

export type TableProps = ComponentPropsWithRef<'table'>

export function Table({ className, style, ...attributes }: TableProps) {
  const { horizontalLayout } = useTableSettings({ consumerName: 'Table', contextRequired: false })
  const steps = layoutSteps(horizontalLayout)
  const minWidths = steps.flatMap(([from, entry]) =>
    entry.type === 'scroll' && entry.minWidth !== undefined
      ? [[`--table-min-width-${from}`, `${entry.minWidth}px`]]
      : [],
  )
  return (
    <table
      className={cn(
        'w-full table-fixed tabular-nums',
        layoutClasses.base.shrink,
        steps.map(([from, { type }]) => layoutClasses[from][type]),
        className,
      )}
      style={{ ...Object.fromEntries(minWidths), ...style }}
      {...attributes}
    />
  )
}

/** Written out, because the style generator looks for whole class names. */
const layoutClasses: Record<LayoutWidth, { shrink: string; scroll: string }> = {
  base: {
    shrink: 'max-w-full min-w-0',
    scroll: 'max-w-none min-w-(--table-min-width-base)',
  },
  xs: {
    shrink: 'xs:max-w-full xs:min-w-0',
    scroll: 'xs:max-w-none xs:min-w-(--table-min-width-xs)',
  },
  sm: {
    shrink: 'sm:max-w-full sm:min-w-0',
    scroll: 'sm:max-w-none sm:min-w-(--table-min-width-sm)',
  },
  md: {
    shrink: 'md:max-w-full md:min-w-0',
    scroll: 'md:max-w-none md:min-w-(--table-min-width-md)',
  },
  lg: {
    shrink: 'lg:max-w-full lg:min-w-0',
    scroll: 'lg:max-w-none lg:min-w-(--table-min-width-lg)',
  },
  xl: {
    shrink: 'xl:max-w-full xl:min-w-0',
    scroll: 'xl:max-w-none xl:min-w-(--table-min-width-xl)',
  },
  '2xl': {
    shrink: '2xl:max-w-full 2xl:min-w-0',
    scroll: '2xl:max-w-none 2xl:min-w-(--table-min-width-2xl)',
  },
}

const columnClasses: Record<Breakpoint, string> = {
  xs: 'hidden xs:table-column',
  sm: 'hidden sm:table-column',
  md: 'hidden md:table-column',
  lg: 'hidden lg:table-column',
  xl: 'hidden xl:table-column',
  '2xl': 'hidden 2xl:table-column',
}

export const TableColGroup = (attributes: ComponentPropsWithRef<'colgroup'>) => (
  <colgroup {...attributes} />
)

export type TableColProps = ComponentPropsWithRef<'col'> & { hideBelow?: Breakpoint | undefined }

export const TableCol = ({ hideBelow, className, ...attributes }: TableColProps) => (
  <col className={cn(hideBelow && columnClasses[hideBelow], className)} {...attributes} />
)

export const TableHeader = (attributes: ComponentPropsWithRef<'thead'>) => <thead {...attributes} />

export const TableBody = (attributes: ComponentPropsWithRef<'tbody'>) => <tbody {...attributes} />
