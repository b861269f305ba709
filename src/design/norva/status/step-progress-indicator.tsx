import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'

const RADIUS = 22

export type StepProgressIndicatorProps = Omit<ComponentPropsWithRef<'div'>, 'children'> & {
  /** How many steps are done. */
  currentStep: number
  totalSteps: number
}

/** A ring that closes as the steps are done, with their count inside. */
export const StepProgressIndicator = ({
  currentStep,
  totalSteps,
  className,
  ...attributes
}: StepProgressIndicatorProps) => {
  const share = totalSteps > 0 ? Math.min(1, Math.max(0, currentStep / totalSteps)) : 0
  const text = `${currentStep}/${totalSteps}`
  const ring = { cx: 24, cy: 24, r: RADIUS, strokeWidth: 4, pathLength: 1 }
  return (
    <div
      role="progressbar"
      aria-label={text}
      aria-valuemin={0}
      aria-valuemax={totalSteps}
      aria-valuenow={currentStep}
      aria-valuetext={text}
      className={cn(
        'relative inline-flex size-48 shrink-0 items-center justify-center body-3-semi-bold text-base tabular-nums',
        className,
      )}
      {...attributes}
    >
      <svg
        aria-hidden="true"
        viewBox="0 0 48 48"
        fill="none"
        className="absolute inset-0 -rotate-90"
      >
        <circle {...ring} className="stroke-muted-subtle" />
        {share > 0 && (
          <circle
            {...ring}
            className="stroke-active transition-[stroke-dashoffset] duration-200 motion-reduce:transition-none"
            strokeLinecap="round"
            strokeDasharray={1}
            strokeDashoffset={1 - share}
          />
        )}
      </svg>
      {text}
    </div>
  )
}
