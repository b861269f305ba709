import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { createPart } from '../surfaces/create-part.ts'

/** The icon, picture or avatar of a row. */
export const ListItemLeading = createPart('div', 'flex shrink-0 items-center', 'list-item-leading')

/** A title above its description. Within the trailing part both stand at the end. */
export const ListItemContent = createPart(
  'div',
  'flex min-w-0 grow flex-col gap-4 in-data-[slot=list-item-trailing]:items-end in-data-[slot=list-item-trailing]:text-end',
  'list-item-content',
)

/** What stands at the end of a row: a value, a tag, a switch, a chevron. The name keeps its place. */
export const ListItemTrailing = createPart(
  'div',
  'ms-auto flex max-w-2/3 shrink-0 items-center gap-8 tabular-nums',
  'list-item-trailing',
)

export const ListItemTitle = createText('ListItemTitle', 'body-2-semi-bold text-base')
export const ListItemDescription = createText('ListItemDescription', 'body-3 text-muted')

export type RowTextProps = ComponentPropsWithRef<'div'>

/** One line that dims with its row. */
function createText(consumerName: string, look: string) {
  return ({ className, ...attributes }: RowTextProps) => {
    const isDisabled = useDisabledContext({ consumerName, contextRequired: false })
    return (
      <div
        className={cn('max-w-full truncate', look, isDisabled && 'text-disabled', className)}
        {...attributes}
      />
    )
  }
}
