import type { ComponentPropsWithRef, MouseEvent, MouseEventHandler } from 'react'
import { InteractiveIcon } from '../../controls/interactive-icon.tsx'
import { cn } from '../../foundations/class-names.ts'
import { getClickableProps } from '../../foundations/clickable-props.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { Close } from '../../icons/icon-set.tsx'
import { useImageSource } from '../../media/use-image-source.ts'
import { createPart } from '../create-part.ts'

export type MediaCardProps = Omit<ComponentPropsWithRef<'div'>, 'onClick'> & {
  imageUrl?: string | undefined
  onClick?: MouseEventHandler<HTMLDivElement> | undefined
  onClose?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
  closeAriaLabel?: string
}

const overlay = 'var(--background-gradient-overlay-80)'
const clear = 'var(--background-gradient-overlay-0)'
const shades = {
  below: `linear-gradient(to top, ${overlay}, ${clear})`,
  corner: `linear-gradient(45deg, ${clear} 70%, ${overlay})`,
}

/** A picture with a title on it. */
export function MediaCard({
  imageUrl,
  onClick,
  onClose,
  closeAriaLabel,
  className,
  children,
  ...attributes
}: MediaCardProps) {
  const t = useKitText()
  const { source, onError } = useImageSource(imageUrl)
  return (
    <div className={cn('relative h-[164px] w-full', className)} {...attributes}>
      {/* The close button stands beside it: a button within another cannot be reached by all. */}
      <div
        {...getClickableProps(onClick ? { onClick } : {})}
        className={cn(
          'group relative flex size-full flex-col items-start justify-end overflow-hidden rounded-md bg-muted p-12 text-left',
          onClick && 'cursor-pointer outline-offset-2 outline-focus focus-visible:outline-2',
        )}
      >
        {source && (
          <img
            src={source}
            alt=""
            aria-hidden="true"
            loading="lazy"
            onError={onError}
            className="absolute inset-0 size-full object-cover"
          />
        )}
        <Shade className="top-1/4" style={{ backgroundImage: shades.below }} />
        <Shade className="top-0" style={{ backgroundImage: shades.corner }} />
        <Shade className="top-0 transition-colors group-hover:bg-muted-transparent-hover group-active:bg-muted-transparent-pressed" />
        <div className="relative isolate flex max-w-full flex-col items-start gap-8">
          {children}
        </div>
      </div>
      {onClose && (
        <InteractiveIcon
          iconType="stroked"
          appearance="white"
          icon={Close}
          size={20}
          className="absolute top-12 right-12 z-10"
          aria-label={closeAriaLabel ?? t('common.closeAriaLabel')}
          onClick={event => {
            event.stopPropagation()
            onClose(event)
          }}
          onKeyDown={event => event.stopPropagation()}
        />
      )}
    </div>
  )
}

const Shade = ({ className, ...attributes }: ComponentPropsWithRef<'div'>) => (
  <div
    aria-hidden="true"
    className={cn('pointer-events-none absolute inset-x-0 bottom-0', className)}
    {...attributes}
  />
)

export const MediaCardTitle = createPart('div', 'line-clamp-3 heading-3-semi-bold text-white')
