import type { ZcashTransaction } from '#coins/zcash/model/transaction.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useSendFlowActions, useSendFlowState } from '#renderer/screens/send/flow/flow-context.tsx'
import { ZcashMemoField } from './memo-field.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: TransactionCommon
}

/** The newer send dialog asks for the message once it is clear that the payment can carry one. */
export function AmountMemo({ account, transaction }: Props) {
  const { status } = useSendFlowState().state.transaction
  const { updateTransaction } = useSendFlowActions().transaction
  return (
    <ZcashMemoField
      account={account}
      // There is little room.
      showLabel={false}
      transaction={transaction}
      status={status}
      onChange={next =>
        updateTransaction(latest => ({ ...latest, memo: (next as ZcashTransaction).memo ?? '' }))
      }
    />
  )
}
