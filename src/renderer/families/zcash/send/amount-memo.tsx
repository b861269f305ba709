import type { ZcashTransaction } from '#coins/zcash/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { useSendFlowActions } from '#renderer/screens/send/flow/flow-context.tsx'
import { cutMemo } from './memo-field.tsx'

/** The newer send dialog asks for the message once it is clear that the payment can carry one. */
export function AmountMemo({ transaction }: { transaction: TransactionCommon }) {
  const { t } = useTranslation()
  const { updateTransaction } = useSendFlowActions().transaction
  const { memo = '', recipientType } = transaction as ZcashTransaction
  if (recipientType !== 'private') return null
  return (
    <TextInput
      aria-label={t('zcash.shielded.send.memo.label')}
      placeholder={t('zcash.shielded.send.memo.placeholder')}
      // There is little room.
      containerClassName="h-36"
      inputClassName="body-2"
      value={memo}
      onChange={({ target }) =>
        updateTransaction(latest => ({ ...latest, memo: cutMemo(target.value) }))
      }
      data-testid="zcash-amount-memo"
    />
  )
}
