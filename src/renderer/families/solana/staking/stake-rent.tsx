import {
  getStakeTotalAmount,
  type SolanaTransaction,
} from '#coins/solana/transaction/transaction.ts'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { FormattedAmount } from '#design/components/form/formatted-amount.tsx'
import { TransactionConfirmField } from '#design/components/steps/confirm-transaction.tsx'
import { useDisplayLocale } from '#design/host/host.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'

// A stake has an account of its own, which must hold a little to exist.

export function StakeRentNote({ account, transaction, text }: StakingStepProps<SolanaTransaction>) {
  const locale = useDisplayLocale()
  const { stakeAccountRent, useAllAmount } = transaction
  if (!stakeAccountRent || useAllAmount) return null
  const rent = formatCurrencyUnit(getAccountUnit(account), stakeAccountRent, {
    showCode: true,
    disableRounding: true,
    locale,
  })
  return <p className="body-3 text-muted">{text('steps.amount.rent', { rent })}</p>
}

type Props = {
  account: AccountLike
  transaction: TransactionCommon & Pick<SolanaTransaction, 'stakeAccountRent'>
  status: TransactionStatus
  field: DeviceTransactionField
}

export const StakeOnDevice = ({ account, transaction, status, field }: Props) => (
  <TransactionConfirmField label={field.label}>
    <FormattedAmount
      val={getStakeTotalAmount({ ...transaction, amount: status.amount })}
      unit={getAccountUnit(account)}
      showCode
      disableRounding
      alwaysShowValue
      ff="Inter|Medium"
      fontSize={3}
    />
  </TransactionConfirmField>
)
