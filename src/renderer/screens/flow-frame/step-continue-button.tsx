import { useTranslation } from '#core/display/use-translation.ts'
import { Button, type ButtonProps } from '#design/older/buttons/button.tsx'

export type StepContinueButtonProps = Pick<ButtonProps, 'disabled' | 'isLoading'> & {
  id: string
  onClick(): void
}

/** Leads to the next step of a dialog. */
export function StepContinueButton({ onClick, ...button }: StepContinueButtonProps) {
  const { t } = useTranslation()
  return (
    <Button primary {...button} data-testid={button.id} onClick={() => onClick()}>
      {t('common.continue')}
    </Button>
  )
}
