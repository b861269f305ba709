import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'
import type { SendSummaryFooterProps } from '../../classic-send/summary/send-summary-footer.tsx'

export function SignTransactionSummaryFooter(props: SendSummaryFooterProps) {
  const { account, status, bridgePending, transitionTo } = props
  const { t } = useTranslation()
  if (!account) return null
  return (
    <Button
      id="sign-summary-continue-button"
      primary
      isLoading={bridgePending}
      disabled={bridgePending || Object.keys(status.errors).length > 0}
      onClick={() => transitionTo('device')}
    >
      {t('common.continue')}
    </Button>
  )
}
