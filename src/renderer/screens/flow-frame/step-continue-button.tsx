import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { useLongWait } from '#renderer/shell/loading/long-wait.tsx'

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
  const wait = useLongWait(isLoading)
  return (
    // In the space above the button, which stays where it is when the text goes.
    <div className="relative grid">
      <p className="absolute inset-x-0 bottom-full pb-4 text-center whitespace-nowrap body-3 text-muted">
        {isLoading ? wait : reason}
      </p>
      <StepButton
        id={id}
        data-testid={id}
        disabled={disabled}
        loading={isLoading}
        onClick={() => onClick()}
      >
        {t('common.continue')}
      </StepButton>
    </div>
  )
}
