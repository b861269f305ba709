import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'

export type StepContinueButtonProps = {
  id: string
  disabled?: boolean | undefined
  isLoading?: boolean | undefined
  /** What the user has to do before; empty when there is nothing left. */
  reason?: string | undefined
  onClick(): void
}

/** Leads to the next step of a dialog. */
export function StepContinueButton(props: StepContinueButtonProps) {
  const { id, disabled = false, isLoading = false, reason, onClick } = props
  const { t } = useTranslation()
  const button = (
    <StepButton
      id={id}
      data-testid={id}
      disabled={disabled}
      loading={isLoading}
      onClick={() => onClick()}
    >
      {t('common.continue')}
    </StepButton>
  )
  if (reason === undefined) return button
  return (
    // In the space above the button, which stays where it is when the text goes.
    <div className="relative grid">
      {!isLoading && (
        <p className="absolute inset-x-0 bottom-full pb-4 text-center whitespace-nowrap body-3 text-muted">
          {reason}
        </p>
      )}
      {button}
    </div>
  )
}
