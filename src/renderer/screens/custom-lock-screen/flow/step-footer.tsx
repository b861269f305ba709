import type { ReactNode } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { CustomImageStep } from '../picture-steps.ts'

type FooterButton = {
  label: ReactNode
  /** Where it leads, unless it has an `onClick`. */
  step?: CustomImageStep
  onClick?(): void
  hidden?: boolean
  disabled?: boolean
  loading?: boolean
  eventProperties?: AnalyticsProperties
}

type Props = {
  setStep(step: CustomImageStep): void
  previous?: FooterButton
  next?: FooterButton
}

/** The ways back and on. */
export function StepFooter({ setStep, previous, next }: Props) {
  const draw = (button: FooterButton | undefined, appearance: 'gray' | 'base') => {
    const { step, onClick = step && (() => setStep(step)) } = button ?? {}
    if (!button || button.hidden || !onClick) return null
    return (
      <ActionButton
        appearance={appearance}
        disabled={button.disabled && !button.loading}
        loading={button.loading ?? false}
        onClick={() => {
          void track('button_clicked2', button.eventProperties)
          onClick()
        }}
      >
        {button.label}
      </ActionButton>
    )
  }
  const [back, on] = [draw(previous, 'gray'), draw(next, 'base')]
  if (!back && !on) return null
  return (
    <div className="flex shrink-0 justify-between gap-12 border-t border-muted-subtle px-24 py-16">
      {back ?? <span />}
      {on}
    </div>
  )
}

/** A step's content above its footer. */
export const StepContainer = ({
  footer,
  children,
}: {
  footer?: ReactNode
  children: ReactNode
}) => (
  <div className="flex min-h-0 grow flex-col">
    <div className="flex min-h-0 grow flex-col items-center overflow-y-auto px-24 pb-24 scrollbar-custom">
      <div className="my-auto flex w-full flex-col items-center gap-24">{children}</div>
    </div>
    {footer}
  </div>
)
