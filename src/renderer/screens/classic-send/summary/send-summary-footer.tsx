import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'
import type { SendStepProps } from '../dialog/send-steps.ts'

export type SendSummaryFooterProps = Pick<
  SendStepProps,
  'account' | 'status' | 'bridgePending' | 'transitionTo'
>

export function SendSummaryFooter(props: SendSummaryFooterProps) {
  const { account, status, bridgePending, transitionTo } = props
  const { t } = useTranslation()
  if (!account) return null
  return (
    <Button
      id="send-summary-continue-button"
      primary
      disabled={bridgePending || Object.keys(status.errors).length > 0}
      onClick={() => transitionTo('device')}
    >
      {t('common.continue')}
    </Button>
  )
}
