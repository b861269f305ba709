import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'

export type StepContinueButtonProps = {
  id: string
  disabled: boolean
  isLoading?: boolean | undefined
  onClick(): void
}

export function StepContinueButton({ onClick, ...button }: StepContinueButtonProps) {
  const { t } = useTranslation()
  return (
    <Button primary {...button} data-testid={button.id} onClick={() => onClick()}>
      {t('common.continue')}
    </Button>
  )
}
