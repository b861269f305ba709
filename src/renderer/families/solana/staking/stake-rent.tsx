import { getStakeTotalAmount, type SolanaTransaction } from '#coins/solana/transaction.ts'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { AmountOnDevice } from '../amount-on-device.tsx'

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
  <AmountOnDevice
    account={account}
    label={field.label}
    amount={getStakeTotalAmount({ ...transaction, amount: status.amount })}
  />
)
