import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { TransactionConfirmField } from '#design/older/steps/confirm-transaction.tsx'
import { TargetList } from './target-list.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: PolkadotTransaction
  field: DeviceTransactionField
}

export default function TargetsOnDevice({ account, parentAccount, transaction, field }: Props) {
  const { validators = [] } = transaction
  return (
    <TransactionConfirmField label={field.label}>
      <TargetList account={getMainAccount(account, parentAccount)} validators={validators} />
    </TransactionConfirmField>
  )
}
