import type { ReactNode } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeleteCircle } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

type Props = {
  title: ReactNode
  description: ReactNode
  retryLabel: string
  onRetry(): void
  /** Another way on, below the button. */
  children?: ReactNode
}

export const ErrorWithRetryPanel = ({
  title,
  description,
  retryLabel,
  onRetry,
  children,
}: Props) => (
  <div role="alert" className="flex flex-col items-center gap-24 text-center">
    <Spot icon={DeleteCircle} size={56} appearance="error" />
    <div className="flex w-480 max-w-full flex-col gap-8">
      <h1 className="heading-3 text-balance text-base">{title}</h1>
      <p className="body-1 text-balance text-muted">{description}</p>
    </div>
    <ActionButton onClick={onRetry}>{retryLabel}</ActionButton>
    {children}
  </div>
)
