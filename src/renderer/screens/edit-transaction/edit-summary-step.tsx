import { getFeesCurrency, getFeesUnit, getMainAccount } from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { getFamilyPieces } from '#renderer/screens/classic-send/family/send-family-fields.tsx'
import {
  Amount,
  Sender,
  SendSummaryStep,
} from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { FeeProblem } from '#renderer/screens/flow-frame/fees/fee-problem.tsx'
import type { EditStepProps } from './edit-flow.ts'

export function EditSummaryStep({ account, ...props }: EditStepProps) {
  return account ? <Summary {...props} account={account} /> : null
}

type SummaryProps = EditStepProps & { account: AccountLike }

function Summary(props: SummaryProps) {
  const { t, status, bridgePending, editType, transitionTo } = props
  return (
    <>
      {/* Until then, the amounts are those of another transaction. */}
      <div aria-busy={bridgePending} className={cn(bridgePending && 'invisible')}>
        {editType === 'cancel' ? (
          <CancelSummary {...props} />
        ) : (
          // Errors stand in the footer, beside the button that they block.
          <SendSummaryStep {...props} status={{ ...status, errors: {} }} />
        )}
      </div>
      {getFamilyPieces(props)?.sendAmountFields && (
        <ActionButton
          id="edit-change-fee-button"
          size="sm"
          appearance="gray"
          className="mt-12"
          onClick={() => transitionTo('fees')}
        >
          {t('operation.edit.fees.change')}
        </ActionButton>
      )}
    </>
  )
}

/** Nobody is paid: the device shows the fee alone. */
function CancelSummary({ t, account, parentAccount, status }: SummaryProps) {
  const mainAccount = getMainAccount(account, parentAccount)
  return (
    <div>
      <SummaryRow label={t('operation.edit.cancel.returnsTo')}>
        <Sender account={account} />
      </SummaryRow>
      <SummaryRow label={t('send.steps.details.fees')}>
        <Amount
          amount={status.estimatedFees}
          unit={getFeesUnit(mainAccount)}
          currency={getFeesCurrency(mainAccount)}
        />
        <FeeProblem account={account} parentAccount={parentAccount} status={status} />
      </SummaryRow>
    </div>
  )
}
