import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import { useAmountEffects } from '../effects/use-amount-effects.ts'
import { CustomFeesView } from './custom-fees-view.tsx'
import { useCustomFees } from './use-custom-fees.ts'
import { useStableGasOptions } from './use-stable-gas-options.ts'

export type CustomFeesScreenProps = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  transactionActions: SendTransactionActions
  onConfirm(): void
}

export function CustomFeesScreen(props: CustomFeesScreenProps) {
  const { account, parentAccount, transaction, transactionActions } = props
  const { currency } = getMainAccount(account, parentAccount)
  const { updateTransaction } = transactionActions
  const effects = useAmountEffects({
    account,
    parentAccount,
    transaction,
    currency,
    updateTransaction,
  })
  const fees = useCustomFees({
    ...props,
    transaction: useStableGasOptions(transaction),
    areEffectsLoading: effects.loading,
  })
  return <CustomFeesView {...fees} />
}
