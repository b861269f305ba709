import * as Primitive from '@radix-ui/react-dialog'
import type { ComponentPropsWithRef, ReactNode } from 'react'
import { IconButton } from '../../controls/icon-button.tsx'
import { cn } from '../../foundations/class-names.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { ArrowLeft, Close } from '../../icons/icon-set.tsx'
import { AskerLine, useAsker } from './asker.tsx'

/** The dialog's name. It may be there for screen readers alone (`className="sr-only"`). */
export const DialogTitle = Primitive.Title

const densities = {
  /** The title between the two buttons. */
  compact: {
    row: 'grid-cols-[40px_minmax(0,1fr)_40px] gap-x-8 p-16 text-center',
    text: 'col-start-2 row-start-1 self-center',
    title: 'body-1-semi-bold',
  },
  /** The title below the two buttons. */
  expanded: {
    row: 'grid-cols-[40px_minmax(0,1fr)_40px] gap-y-8 px-16 pt-16 pb-24',
    text: 'col-span-3 px-8',
    title: 'heading-4-semi-bold',
  },
}

export type DialogHeaderProps = Omit<ComponentPropsWithRef<'div'>, 'title'> & {
  title?: ReactNode
  description?: ReactNode
  density?: keyof typeof densities
  /** Without it there is no back button. */
  onBack?: (() => void) | undefined
  /** Without it there is no close button. */
  onClose?: (() => void) | undefined
}

/** Stands first in `DialogContent`, and in the desktop's modals. */
export function DialogHeader({
  title,
  description,
  density = 'compact',
  onBack,
  onClose,
  className,
  ...attributes
}: DialogHeaderProps) {
  const t = useKitText()
  const look = densities[density]
  // Whoever asks may have written title and description, and must not push their own name away.
  const asker = useAsker()
  if (!title && !description && !onBack && !onClose) return null
  return (
    <div
      data-slot="dialog-header"
      className={cn('grid shrink-0 items-start', look.row, className)}
      {...attributes}
    >
      {onBack && (
        <IconButton
          appearance="no-background"
          size="sm"
          icon={ArrowLeft}
          className="col-start-1 row-start-1"
          aria-label={t('components.dialogHeader.goBackAriaLabel')}
          onClick={() => onBack()}
        />
      )}
      {(title || description) && (
        <div className={cn('min-w-0', look.text)}>
          {title && (
            <DialogTitle
              className={cn('wrap-anywhere text-base', asker && 'line-clamp-3', look.title)}
            >
              {title}
            </DialogTitle>
          )}
          <AskerLine />
          {description && (
            <Primitive.Description className="mt-4 body-2 text-muted">
              {description}
            </Primitive.Description>
          )}
        </div>
      )}
      {onClose && (
        <IconButton
          appearance="no-background"
          size="sm"
          icon={Close}
          className="col-start-3 row-start-1"
          aria-label={t('components.dialogHeader.closeAriaLabel')}
          onClick={() => onClose()}
        />
      )}
    </div>
  )
}
