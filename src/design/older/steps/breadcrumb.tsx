import type { ReactNode } from 'react'
import { cn } from '../../norva/foundations/class-names.ts'

export type BreadcrumbProps = {
  steps: readonly { id: string; label?: ReactNode; excludeFromBreadcrumb?: boolean | undefined }[]
  stepId: string
  /** Places among the steps shown, from 0. */
  errorSteps?: readonly number[] | undefined
  disabledSteps?: readonly number[] | undefined
}

/** How far the user has come in a flow. Its steps are bars, whose names are only spoken. */
export function Breadcrumb({ steps, stepId, errorSteps, disabledSteps }: BreadcrumbProps) {
  const current = steps.findIndex(({ id }) => id === stepId)
  const shown = steps
    .map((step, index) => ({ ...step, distance: index - current }))
    .filter(({ excludeFromBreadcrumb }) => !excludeFromBreadcrumb)

  function getColor(place: number, distance: number): string {
    if (errorSteps?.includes(place)) return 'bg-error-strong'
    return distance > 0 || disabledSteps?.includes(place) ? 'bg-muted-transparent' : 'bg-active'
  }

  return (
    <ol className="mx-24 mb-20 flex shrink-0 gap-4">
      {shown.map(({ id, label, distance }, place) => (
        <li
          key={id}
          aria-current={distance === 0 ? 'step' : undefined}
          aria-disabled={disabledSteps?.includes(place) || undefined}
          className={cn('h-4 flex-1 rounded-full transition-colors', getColor(place, distance))}
        >
          <span className="sr-only">{label}</span>
        </li>
      ))}
    </ol>
  )
}
