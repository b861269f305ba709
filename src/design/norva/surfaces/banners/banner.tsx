import type { ComponentPropsWithRef, ReactNode } from 'react'
import { IconButton } from '../../controls/icon-button.tsx'
import { cn } from '../../foundations/class-names.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import {
  CheckmarkCircle,
  Close,
  DeleteCircle,
  Information,
  Warning,
} from '../../icons/icon-set.tsx'

const appearances = {
  info: { background: 'bg-surface', icon: Information, color: 'text-base' },
  success: { background: 'bg-success-transparent', icon: CheckmarkCircle, color: 'text-success' },
  warning: { background: 'bg-warning-transparent', icon: Warning, color: 'text-warning' },
  error: { background: 'bg-error-transparent', icon: DeleteCircle, color: 'text-error' },
}

export type BannerProps = Omit<ComponentPropsWithRef<'div'>, 'title' | 'children'> & {
  appearance?: keyof typeof appearances
  title?: ReactNode
  description?: ReactNode
  primaryAction?: ReactNode
  secondaryAction?: ReactNode
  onClose?: (() => void) | undefined
  closeAriaLabel?: string
}

/** A message with its status. */
export function Banner({
  appearance = 'info',
  title,
  description,
  primaryAction,
  secondaryAction,
  onClose,
  closeAriaLabel,
  className,
  ...attributes
}: BannerProps) {
  const t = useKitText()
  const { background, icon: Icon, color } = appearances[appearance]
  return (
    <div
      className={cn(
        'flex w-full items-start gap-8 rounded-md p-12 text-base',
        background,
        className,
      )}
      {...attributes}
    >
      <div className="flex h-32 shrink-0 items-center">
        <Icon size={20} className={color} />
      </div>
      <div className="flex min-w-0 grow flex-col gap-8 py-4 pe-8">
        <div className="flex flex-col gap-4">
          {title && <p className="line-clamp-2 body-1-semi-bold">{title}</p>}
          {description && (
            <p className={cn('line-clamp-5 body-2', !title && 'mt-2')}>{description}</p>
          )}
        </div>
        {(primaryAction || secondaryAction) && (
          <div className="flex flex-wrap gap-4">
            {primaryAction}
            {secondaryAction}
          </div>
        )}
      </div>
      {onClose && (
        <IconButton
          appearance="transparent"
          size="xs"
          icon={Close}
          aria-label={closeAriaLabel ?? t('components.banner.closeAriaLabel')}
          onClick={() => onClose()}
        />
      )}
    </div>
  )
}
