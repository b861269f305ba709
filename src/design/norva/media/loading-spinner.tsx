import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useKitText } from '../foundations/kit-text.ts'

export type LoadingSpinnerProps = Omit<ComponentPropsWithRef<'svg'>, 'children'> & {
  /** Pixels. */
  size?: number
}

export function LoadingSpinner({ size = 16, className, ...attributes }: LoadingSpinnerProps) {
  const t = useKitText()
  return (
    <svg
      role="img"
      aria-label={t('components.spinner.loadingAriaLabel')}
      viewBox="0 0 16 16"
      width={size}
      height={size}
      fill="none"
      className={cn('shrink-0 animate-spin text-base', className)}
      {...attributes}
    >
      <SpinnerArc />
    </svg>
  )
}

/** What turns wherever the application waits, in a box of 16 by 16 units. */
export const SpinnerArc = () => (
  <path
    d="M8 1.5A6.5 6.5 0 1 1 1.5 8"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
  />
)
