import type { ComponentPropsWithRef, MouseEvent, MouseEventHandler } from 'react'
import { InteractiveIcon } from '../../controls/interactive-icon.tsx'
import { cn } from '../../foundations/class-names.ts'
import { getClickableProps } from '../../foundations/clickable-props.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { Close } from '../../icons/icon-set.tsx'
import { useImageSource } from '../../media/use-image-source.ts'
import { createPart } from '../create-part.ts'

export type MediaBannerProps = Omit<ComponentPropsWithRef<'div'>, 'onClick'> & {
  imageUrl?: string | undefined
  onClick?: MouseEventHandler<HTMLDivElement> | undefined
  onClose?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
  closeAriaLabel?: string
  /** Of the whole, not of the card. */
  className?: string
}

const shade = 'linear-gradient(45deg, rgb(0 0 0 / 0) 67%, rgb(0 0 0 / 0.8))'

/** A promotion in one row: words, and a picture at the right. */
export function MediaBanner({
  imageUrl,
  onClick,
  onClose,
  closeAriaLabel,
  className,
  children,
  ...attributes
}: MediaBannerProps) {
  const t = useKitText()
  const { source, onError } = useImageSource(imageUrl)
  return (
    <div className={cn('relative w-full', className)}>
      <div
        {...getClickableProps(onClick ? { onClick } : {})}
        className={cn(
          'group relative flex h-72 w-full overflow-hidden rounded-md bg-surface text-start select-none',
          onClick
            ? 'cursor-pointer outline-offset-2 outline-focus focus-visible:outline-2'
            : 'cursor-default',
        )}
        {...attributes}
      >
        <div className="flex min-w-0 grow flex-col justify-center px-12 py-2">
          <div className="flex flex-col gap-4 py-12">{children}</div>
        </div>
        <div className="relative w-128 shrink-0">
          {source && (
            <img
              src={source}
              alt=""
              aria-hidden="true"
              onError={onError}
              className="size-full object-cover"
            />
          )}
          <div className="absolute inset-0" style={{ backgroundImage: shade }} />
        </div>
        {onClick && (
          <div className="pointer-events-none absolute inset-0 transition-colors group-hover:bg-base-transparent-hover group-active:bg-base-transparent-pressed" />
        )}
      </div>
      {onClose && (
        <InteractiveIcon
          iconType="stroked"
          appearance="white"
          icon={Close}
          size={16}
          className="absolute top-8 right-8"
          aria-label={closeAriaLabel ?? t('components.banner.closeAriaLabel')}
          onClick={onClose}
        />
      )}
    </div>
  )
}

export const MediaBannerTitle = createPart('div', 'truncate body-2-semi-bold text-base')
export const MediaBannerDescription = createPart('div', 'line-clamp-2 body-3 text-muted')
