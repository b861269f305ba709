import { useTranslation } from '#core/display/use-translation.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'

export type StepContinueButtonProps = {
  id: string
  disabled?: boolean | undefined
  isLoading?: boolean | undefined
  onClick(): void
}

/** Leads to the next step of a dialog. */
export function StepContinueButton(props: StepContinueButtonProps) {
  const { id, disabled = false, isLoading = false, onClick } = props
  const { t } = useTranslation()
  return (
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
}
