import type { ComponentPropsWithRef } from 'react'
import { InteractiveIcon } from '../../controls/interactive-icon.tsx'
import { cn } from '../../foundations/class-names.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { Close } from '../../icons/icon-set.tsx'
import { createPart } from '../create-part.ts'

export type ContentBannerProps = ComponentPropsWithRef<'div'> & {
  onClose?: (() => void) | undefined
  closeAriaLabel?: string
}

/** A quiet surface with whatever content. */
export function ContentBanner({
  onClose,
  closeAriaLabel,
  className,
  children,
  ...attributes
}: ContentBannerProps) {
  const t = useKitText()
  return (
    <div
      className={cn(
        'relative flex w-full items-center gap-12 rounded-md bg-surface p-12',
        onClose && 'pr-48',
        className,
      )}
      {...attributes}
    >
      {children}
      {onClose && (
        <InteractiveIcon
          iconType="stroked"
          icon={Close}
          size={16}
          className="absolute top-8 right-8"
          aria-label={closeAriaLabel ?? t('components.banner.closeAriaLabel')}
          onClick={() => onClose()}
        />
      )}
    </div>
  )
}

export const ContentBannerContent = createPart('div', 'flex min-w-0 grow flex-col gap-4')
export const ContentBannerTitle = createPart('div', 'truncate body-2-semi-bold text-base')
export const ContentBannerDescription = createPart('div', 'line-clamp-2 body-3 text-muted')
