import type { TronTransaction } from '#coins/tron/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { TransactionConfirmField } from '#design/older/steps/confirm-transaction.tsx'
import { TronVotes } from './tron-votes.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: TronTransaction
  field: DeviceTransactionField
}

export default function VotesOnDevice({ account, parentAccount, transaction, field }: Props) {
  const { votes = [] } = transaction.familySpecificData ?? {}
  if (votes.length === 0) return null
  return (
    <TransactionConfirmField label={field.label}>
      <div>
        <TronVotes account={getMainAccount(account, parentAccount)} votes={votes} />
      </div>
    </TransactionConfirmField>
  )
}
