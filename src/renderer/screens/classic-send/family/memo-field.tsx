import { getMainAccount } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { buildFamilyMemoPatch, readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { MemoTagField } from '#design/older/form/memo-tag-field.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { usePastedTag } from '#renderer/screens/flow-frame/memo-tag/use-pasted-tag.ts'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

/** For families that have a memo, but no field of their own for it. */
export function MemoField(props: StepFieldsProps) {
  const { account, parentAccount, transaction, status, onChange, autoFocus } = props
  const { t } = useTranslation()
  const bridge = useAccountBridge(account, parentAccount)
  const { currency } = getMainAccount(account, parentAccount)
  const memo = readFamilyMemo(transaction) ?? ''
  const maxLength = sendFeatures.getMemoMaxLength(currency)
  const count = () => (
    <Text fontSize={2} color="neutral.c70">
      {memo.length}/{maxLength}
    </Text>
  )

  const isTag = sendFeatures.getMemoType(currency) === 'tag'
  const { refusal, handlers } = usePastedTag(change)

  function change(text: string) {
    // A tag above the maximum is an error. Cut, it would be another customer's.
    const memo = isTag ? text.replace(/\D/g, '') : text
    void track('button_clicked2', { button: 'input', hasMemo: memo !== '' })
    const patch = buildFamilyMemoPatch(transaction.family, memo, undefined, transaction)
    onChange(bridge.updateTransaction(transaction, patch))
  }

  return (
    <MemoTagField
      label={t([`families.${currency.id}.memo`, 'MemoTagField.label'])}
      autoFocus={!!autoFocus}
      maxMemoLength={maxLength}
      CaracterCountComponent={maxLength === undefined ? undefined : count}
      value={memo}
      error={(isTag && refusal) || status.errors.transaction}
      warning={status.warnings.transaction}
      onChange={change}
      {...(isTag && handlers)}
    />
  )
}
