import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useCompletePostOnboardingAction } from '#core/post-onboarding/use-complete-post-onboarding-action.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { CheckmarkCircleFill, ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import type { PostOnboardingDialogStep } from '../use-post-onboarding-dialog-steps.ts'

type Props = {
  steps: PostOnboardingDialogStep[]
  /** Before a step opens what it leads to. */
  onStart?(): void
}

/** Each step once: what is done with a mark, the others as buttons. */
export function NextStepsList({ steps, onStart }: Props) {
  const { t } = useTranslation()
  const complete = useCompletePostOnboardingAction()

  function start(step: PostOnboardingDialogStep) {
    void track('button_clicked2', {
      button: step.buttonLabelForAnalyticsEvent,
      flow: 'post-onboarding',
    })
    onStart?.()
    if (step.shouldCompleteOnStart) complete(step.id)
    step.startAction()
  }

  return (
    <ol className="flex flex-col gap-8">
      {steps.map(step => (
        <li key={step.id}>
          <button
            type="button"
            disabled={step.completed}
            className={cn(
              'flex w-full items-center gap-16 rounded-md bg-surface p-16 text-start outline-focus transition-colors focus-visible:outline-2',
              !step.completed && 'cursor-pointer hover:bg-surface-hover active:bg-surface-pressed',
            )}
            onClick={() => start(step)}
          >
            <Spot
              icon={step.norvaSymbol}
              size={40}
              appearance={step.completed ? 'muted' : 'base'}
            />
            <span className="flex min-w-0 grow flex-col gap-4">
              <span className={cn('body-1-semi-bold', step.completed ? 'text-muted' : 'text-base')}>
                {t(step.title)}
              </span>
              {step.description && !step.completed && (
                <span className="body-2 text-muted">{t(step.description)}</span>
              )}
            </span>
            {step.completed ? (
              <CheckmarkCircleFill
                size={24}
                role="img"
                aria-label={t('postOnboarding.done')}
                className="text-success"
              />
            ) : (
              <ChevronRight size={20} className="text-muted" />
            )}
          </button>
        </li>
      ))}
    </ol>
  )
}
