import { useTranslation } from '#core/display/use-translation.ts'
import { getErrorHelpUrl } from '../../host/host.ts'
import { Alert } from '../alerts/alert.tsx'
import { SpendableAmount, type SpendableAmountProps } from './spendable-amount.tsx'

export type SpendableBannerProps = Pick<
  SpendableAmountProps,
  'account' | 'parentAccount' | 'transaction'
>

/** How much can be sent, for the step that asks for the amount. */
export function SpendableBanner(spending: SpendableBannerProps) {
  const { t } = useTranslation()
  return (
    <Alert type="secondary" small learnMoreUrl={getErrorHelpUrl('maxSpendable')} learnMoreOnRight>
      {t('send.steps.amount.banner')}
      <SpendableAmount {...spending} prefix=" ~" />
    </Alert>
  )
}
