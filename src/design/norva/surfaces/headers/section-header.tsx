import type { ComponentPropsWithRef } from 'react'
import { cn } from '../../foundations/class-names.ts'
import { createPart } from '../create-part.ts'

const appearances = { 'no-background': '', plain: 'rounded-xs bg-surface px-8 py-1' }

export type SectionHeaderProps = ComponentPropsWithRef<'div'> & {
  appearance?: keyof typeof appearances
}

/** What stands above a group of a list. */
export const SectionHeader = ({
  appearance = 'no-background',
  className,
  ...attributes
}: SectionHeaderProps) => (
  <div
    className={cn('flex w-full min-w-0 items-center gap-4', appearances[appearance], className)}
    {...attributes}
  />
)

export const SectionHeaderTitle = createPart('div', 'min-w-0 truncate body-2-semi-bold text-muted')

/** A count, a tag or a button. */
export const SectionHeaderAddon = createPart('div', 'inline-flex shrink-0 items-center')
