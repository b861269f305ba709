import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useSendFlowActions } from '#renderer/screens/send/flow/flow-context.tsx'
import { TransferWindowSelect } from './transfer-window-select.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: TransactionCommon
}

/** In the newer send dialog. */
export default function AmountRow({ account, parentAccount, transaction }: Props) {
  const { t } = useTranslation()
  const { updateTransaction } = useSendFlowActions().transaction
  const { expireInSeconds, recipient } = transaction as CantonTransaction
  if (recipient === getMainAccount(account, parentAccount).freshAddress) return null
  return (
    <div className="flex flex-col gap-8">
      <TransferWindowSelect
        seconds={expireInSeconds}
        onChange={seconds =>
          updateTransaction(
            latest => ({ ...latest, expireInSeconds: seconds }) as CantonTransaction,
          )
        }
      />
      <p className="body-3 text-muted">{t('families.canton.expiryDuration.description')}</p>
    </div>
  )
}
