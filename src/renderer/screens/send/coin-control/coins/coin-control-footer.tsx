import { useTranslation } from '#core/display/use-translation.ts'
import { Separator } from '#design/norva/media/separator.tsx'
import { DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { FeeLine } from '../../amount/fees/fee-line.tsx'
import type { NetworkFees } from '../../amount/fees/use-network-fees.ts'
import {
  SendReviewButton,
  type SendReviewButtonProps,
} from '../../amount/review/send-review-button.tsx'
import { useSendFlowState } from '../../flow/flow-context.tsx'

export type CoinControlFooterProps = SendReviewButtonProps & {
  /** What is left of the spent coins after the payment and its fee. */
  changeToReturn: string
  networkFees: NetworkFees
}

export function CoinControlFooter(props: CoinControlFooterProps) {
  const { t } = useTranslation()
  const { state } = useSendFlowState()
  if (!state.account.account || !state.transaction.transaction) return null
  return (
    <DialogFooter data-testid="send-coin-control-footer" className="flex-col gap-12 pt-16">
      <Separator />
      <div>
        <p className="flex min-h-32 items-center justify-between gap-16 body-2">
          {t('newSendFlow.coinControl.change')}
          <span data-testid="send-coin-control-change" className="body-2-semi-bold tabular-nums">
            {props.changeToReturn}
          </span>
        </p>
        <FeeLine {...props.networkFees} />
      </div>
      <SendReviewButton {...props} />
    </DialogFooter>
  )
}
