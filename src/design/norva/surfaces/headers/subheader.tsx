import { type ComponentPropsWithRef, type MouseEventHandler, type ReactNode, useId } from 'react'
import { InteractiveIcon, type InteractiveIconProps } from '../../controls/interactive-icon.tsx'
import { cn } from '../../foundations/class-names.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { ChevronRight, Information } from '../../icons/icon-set.tsx'
import { createPart } from '../create-part.ts'

/** What stands above a section. */
export const Subheader = createPart('div', 'flex flex-col gap-4')

export type SubheaderRowProps = Omit<ComponentPropsWithRef<'button'>, 'onClick'> & {
  onClick?: MouseEventHandler<HTMLButtonElement> | undefined
  children?: ReactNode
}

/**
 * With `onClick` a button lies over the whole row, so that the heading stays a heading and an
 * information button inside is not a button within another.
 */
export function SubheaderRow({ onClick, className, children, ...attributes }: SubheaderRowProps) {
  const contentId = useId()
  const row = cn('group relative flex max-w-full items-center gap-4', className)
  if (!onClick) return <div className={row}>{children}</div>
  return (
    <div className={row}>
      <div id={contentId} className="contents">
        {children}
      </div>
      <button
        type="button"
        aria-labelledby={contentId}
        className="absolute inset-0 cursor-pointer rounded-xs outline-offset-2 outline-focus focus-visible:outline-2"
        onClick={onClick}
        {...attributes}
      />
    </div>
  )
}

export const SubheaderTitle = createPart(
  'h2',
  'min-w-0 truncate pe-1 heading-4-semi-bold text-base group-hover:text-base-hover',
)

export type SubheaderInfoProps = Omit<InteractiveIconProps, 'icon' | 'size'>

export function SubheaderInfo({ className, ...attributes }: SubheaderInfoProps) {
  const t = useKitText()
  return (
    // Above the row's own button.
    <span className={cn('relative z-1 flex shrink-0', className)}>
      <InteractiveIcon
        iconType="stroked"
        icon={Information}
        size={16}
        aria-label={t('components.subheader.moreInfoAriaLabel')}
        {...attributes}
      />
    </span>
  )
}

export const SubheaderShowMore = ({ className, ...attributes }: ComponentPropsWithRef<'span'>) => (
  <span
    className={cn(
      '-ml-2 inline-flex size-fit items-center justify-center rounded-full bg-base-transparent text-muted transition-colors',
      'group-hover:bg-base-transparent-hover group-hover:text-muted-hover',
      className,
    )}
    {...attributes}
  >
    <ChevronRight size={24} />
  </span>
)

export type SubheaderCountProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  value: number
  format?: ((value: number) => ReactNode) | undefined
}

export const SubheaderCount = ({
  value,
  format,
  className,
  ...attributes
}: SubheaderCountProps) => (
  <span className={cn('shrink-0 pl-2 body-2 text-muted', className)} {...attributes}>
    {format ? format(value) : `(${value})`}
  </span>
)
