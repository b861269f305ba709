import type { ComponentPropsWithRef, ReactNode } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Information, Pello, SparksFill, Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

const icons = { Information, Pello, SparksFill, Warning }

type IconProps = {
  /** One that is unknown is drawn as "Information". */
  icon: string
  variant?: 'round' | 'square'
}

export function NotificationIcon({ icon, variant = 'round' }: IconProps) {
  return (
    <Spot
      size={40}
      icon={Object.hasOwn(icons, icon) ? icons[icon as keyof typeof icons] : Information}
      appearance={icon === 'Warning' ? 'warning' : 'base'}
      className={cn(variant === 'square' && 'rounded-sm')}
    />
  )
}

type Props = Omit<ComponentPropsWithRef<'button'>, 'title'> & {
  title?: string
  description?: ReactNode
  cta?: ReactNode
  icon: string
  isHighlighted?: boolean
}

/** One item of the notifications. */
export function NotificationCard(props: Props) {
  const { title, description, cta, icon, isHighlighted, onClick, className, ...attributes } = props
  return (
    <button
      type="button"
      className={cn(
        'flex w-full cursor-pointer gap-12 rounded-md p-12 text-start outline-offset-2 outline-focus focus-visible:outline-2',
        isHighlighted && 'bg-surface',
        className,
      )}
      onClick={event => {
        event.stopPropagation() // the list around it may be clickable, too
        onClick?.(event)
      }}
      {...attributes}
    >
      <NotificationIcon icon={icon} variant={isHighlighted ? 'square' : 'round'} />
      <span className={cn('flex min-w-0 flex-col', isHighlighted ? 'gap-4' : 'gap-8')}>
        {title && <span className="body-1-semi-bold">{title}</span>}
        {description && (
          <span className={cn('body-2', !isHighlighted && 'text-muted')}>{description}</span>
        )}
        {cta}
      </span>
    </button>
  )
}
