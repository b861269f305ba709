import { utf8ToBytes } from '@noble/hashes/utils.js'
import { MEMO_LIMIT } from '#coins/zcash/errors.ts'
import type { ZcashTransaction } from '#coins/zcash/transaction.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { MemoTagField } from '#design/older/form/memo-tag-field.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

/** Only the recipient of a private payment can read it, so others have none. */
export function ZcashMemoField(props: StepFieldsProps) {
  const { account, parentAccount, status, onChange, autoFocus } = props
  const { t } = useTranslation()
  const bridge = useAccountBridge<ZcashTransaction>(account, parentAccount)
  const transaction = props.transaction as ZcashTransaction
  if (transaction.recipientType !== 'private') return null
  const text = (name: string) => t(`zcash.shielded.send.memo.${name}`)
  return (
    <MemoTagField
      label={text('label')}
      tooltipText={text('tooltip')}
      placeholder={text('placeholder')}
      autoFocus={!!autoFocus}
      maxMemoLength={MEMO_LIMIT}
      value={transaction.memo ?? ''}
      error={status.errors.transaction}
      warning={status.warnings.transaction}
      onChange={typed => onChange(bridge.updateTransaction(transaction, { memo: cutMemo(typed) }))}
    />
  )
}

/** The most whole characters that fit. */
export function cutMemo(text: string): string {
  let length = 0
  const kept = [...text].filter(character => {
    length += utf8ToBytes(character).length
    return length <= MEMO_LIMIT
  })
  return kept.join('')
}
