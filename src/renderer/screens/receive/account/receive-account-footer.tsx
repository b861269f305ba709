import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'
import type { ReceiveStepProps } from '../dialog/receive-steps.ts'
import { FamilyReceiveWarningFooter } from './family-receive-warning.tsx'

export function ReceiveAccountFooter(props: ReceiveStepProps) {
  const { account, token, receiveTokenMode, transitionTo } = props
  const { t } = useTranslation()
  return (
    <>
      <FamilyReceiveWarningFooter {...props} />
      <Button
        primary
        data-testid="modal-continue-button"
        disabled={!account || (receiveTokenMode && !token)}
        onClick={() => transitionTo('device')}
      >
        {t('common.continue')}
      </Button>
    </>
  )
}
