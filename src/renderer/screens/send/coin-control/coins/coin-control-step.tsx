import type { Account, AccountLike } from '#core/model/account.ts'
import type { CoinControl } from '#core/model/send-features.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogForm } from '#design/norva/surfaces/dialog/dialog-form.tsx'
import type { SendFlowDescriptor } from '../../flow/currency/send-flow-descriptor.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import { CoinAmountInput } from './coin-amount-input.tsx'
import { CoinControlFooter } from './coin-control-footer.tsx'
import { CoinSelectionStrategySelect } from './coin-selection-strategy-select.tsx'
import { useCoinControl } from './use-coin-control.ts'
import { useReportAmountError } from './use-report-amount-error.ts'
import { UtxoList } from './utxo-list.tsx'

export type CoinControlStepProps = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  bridgePending: boolean
  bridgeError: Error | null
  uiConfig: SendFlowDescriptor
  transactionActions: SendTransactionActions
  /** What the family knows of its coins. */
  coinControl: CoinControl
  onReview(): void
  onSelectCustomFees(): void
  onGetFunds(): void
}

export function CoinControlStep(props: CoinControlStepProps) {
  const { onReview, onGetFunds } = props
  const model = useCoinControl(props)
  useReportAmountError(props, props.bridgePending || model.footer.reviewLoading)
  return (
    <DialogForm onSubmit={model.footer.reviewShowIcon ? onReview : onGetFunds}>
      <DialogBody scrollbarWidth="auto" data-testid="send-coin-control-step" className="gap-16">
        <CoinSelectionStrategySelect
          options={model.strategyOptionsWithLabels}
          value={String(model.utxoDisplayData.pickingStrategyValue)}
          strategyLabel={model.strategyLabel}
          onValueChange={model.onSelectStrategy}
        />
        <CoinAmountInput {...model.amountInput} />
        <UtxoList {...model} />
      </DialogBody>
      <CoinControlFooter {...model.footer} />
    </DialogForm>
  )
}
