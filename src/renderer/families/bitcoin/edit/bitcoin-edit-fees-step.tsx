import type { BitcoinTransaction } from '#coins/bitcoin/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Unit } from '#core/currencies/currency.ts'
import type { EditStepProps } from '#renderer/screens/edit-transaction/edit-flow.ts'
import { EditTransactionFeesStep } from '#renderer/screens/edit-transaction/fees/edit-transaction-fees-step.tsx'
import { useOldFeeRate } from './use-old-fee-rate.ts'

export function BitcoinEditFeesStep(props: EditStepProps) {
  const { t, account, parentAccount, transaction, transactionToUpdate, onChangeTransaction } = props
  const mainAccount = account && getMainAccount(account, parentAccount)
  const rate = useOldFeeRate(mainAccount, transactionToUpdate as BitcoinTransaction)
  if (!account || !mainAccount || !transaction) return null
  const { code } = mainAccount.currency.units.at(-1) as Unit
  const amount = `${rate ?? '?'} ${t('send.steps.details.unitVByte', { unit: code })}`
  return (
    <EditTransactionFeesStep
      {...props}
      accountId={mainAccount.id}
      account={account}
      transaction={transaction}
      onChange={onChangeTransaction}
      pendingFeesInfoTitle={t('operation.edit.previousFeesInfo.pendingTransactionFeesInfo')}
      feeDetails={[t('operation.edit.previousFeesInfo.feeRate', { amount })]}
    />
  )
}
