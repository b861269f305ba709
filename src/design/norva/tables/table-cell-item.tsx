import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { createSafeContext } from '../foundations/safe-context.tsx'
import type { TableAlign } from './table-settings.ts'

const [AlignProvider, useAlign] = createSafeContext<{ align: TableAlign }>('TableCellItem', {
  align: 'start',
})

type DivProps = ComponentPropsWithRef<'div'>

export type TableCellItemProps = Omit<DivProps, 'align'> & { align?: TableAlign | undefined }

/** An icon beside texts within a cell. */
export const TableCellItem = ({
  align = 'start',
  className,
  children,
  ...attributes
}: TableCellItemProps) => (
  <div
    className={cn(
      'flex min-w-0 items-center gap-12',
      align === 'end' ? 'text-end' : 'text-start',
      className,
    )}
    {...attributes}
  >
    <AlignProvider value={{ align }}>{children}</AlignProvider>
  </div>
)

/** A title above its description. */
export const TableCellContent = createContent(
  'TableCellContent',
  'flex min-w-0 flex-col gap-4',
  'items-end text-end',
)
export const TableCellContentTitle = createContent(
  'TableCellContentTitle',
  'max-w-full shrink-0 truncate body-2 text-base',
  'text-end',
)
export const TableCellContentDescription = createContent(
  'TableCellContentDescription',
  'max-w-full truncate body-3 text-muted',
  'text-end',
)
export const TableCellContentRow = createContent(
  'TableCellContentRow',
  'flex min-w-0 items-center gap-8',
  'justify-end',
)

function createContent(consumerName: string, classes: string, endClasses: string) {
  return ({ className, ...attributes }: DivProps) => {
    const { align } = useAlign({ consumerName, contextRequired: true })
    return <div className={cn(classes, align === 'end' && endClasses, className)} {...attributes} />
  }
}
