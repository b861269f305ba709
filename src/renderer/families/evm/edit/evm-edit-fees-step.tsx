import { useEffect } from 'react'
import { type EvmTransaction, TransactionType } from '#coins/evm/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import type { EditStepProps } from '#renderer/screens/edit-transaction/edit-flow.ts'
import { EditTransactionFeesStep } from '#renderer/screens/edit-transaction/fees/edit-transaction-fees-step.tsx'

export const EvmEditFeesStep = ({ account, ...props }: EditStepProps) =>
  account ? <FeesStep {...props} account={account} /> : null

function FeesStep(props: EditStepProps & { account: AccountLike }) {
  const { t, account, parentAccount, transaction, onChangeTransaction } = props
  const locale = useDisplayLocale()
  const mainAccount = getMainAccount(account, parentAccount)
  const bridge = useAccountBridge<EvmTransaction>(mainAccount)
  const pending = props.transactionToUpdate as EvmTransaction
  useEffect(() => logPrices(pending), [pending])
  if (!transaction) return null

  const fees = bridge.getFormattedFeeFields({ transaction: pending, mainAccount, locale })
  const details =
    pending.type === TransactionType.eip1559
      ? {
          networkfee: fees.formattedFeeValue,
          maxPriorityFee: fees.formattedMaxPriorityFeePerGas,
          maxFee: fees.formattedMaxFeePerGas,
        }
      : { networkfee: fees.formattedFeeValue, gasPrice: fees.formattedGasPrice }
  return (
    <EditTransactionFeesStep
      {...props}
      accountId={mainAccount.id}
      account={account}
      transaction={transaction}
      onChange={onChangeTransaction}
      pendingFeesInfoTitle={t('operation.edit.previousFeesInfo.pendingTransactionFeesInfo')}
      feeDetails={Object.entries(details).map(([name, amount]) =>
        t(`operation.edit.previousFeesInfo.${name}`, { amount }),
      )}
    />
  )
}

/** The support team sees what the change had to outbid. */
function logPrices(pending: EvmTransaction): void {
  for (const name of ['maxFeePerGas', 'gasPrice', 'maxPriorityFeePerGas'] as const)
    appLogger.log(`transactionToUpdate.${name}: ${pending[name]?.toFixed() ?? ''}`)
}
