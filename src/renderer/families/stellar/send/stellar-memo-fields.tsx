import { useId } from 'react'
import { STELLAR_MEMO_TYPES, type StellarMemoType } from '#coins/stellar/memo.ts'
import type { StellarTransaction } from '#coins/stellar/transaction.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { MemoTagField } from '#design/older/form/memo-tag-field.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

type Props = StepFieldsProps & { transaction: StellarTransaction }

/** Exchanges tell their customers apart by the memo, and some take it in one form only. */
export default function StellarMemoFields(props: Props) {
  const { account, parentAccount, transaction, status, onChange } = props
  const { t } = useTranslation()
  const id = useId()
  const bridge = useAccountBridge<StellarTransaction>(account, parentAccount)
  const { memoType, memoValue = '' } = transaction
  const chosen = memoType ?? 'NO_MEMO'
  const patch = (fields: Partial<StellarTransaction>) =>
    onChange(bridge.updateTransaction(transaction, fields))
  const error = status.errors.transaction
  return (
    <Box flow={3}>
      <Box flow={1}>
        <Label htmlFor={id}>{t('families.stellar.memo')}</Label>
        <SelectInput<{ type: StellarMemoType }>
          inputId={id}
          isSearchable={false}
          options={STELLAR_MEMO_TYPES.map(type => ({ type }))}
          value={{ type: chosen }}
          getOptionValue={({ type }) => type}
          getOptionLabel={({ type }) => t(`families.stellar.memoType.${type}`)}
          error={chosen === 'NO_MEMO' ? error : undefined}
          onChange={option =>
            option &&
            patch({
              memoType: option.type,
              memoValue: option.type === 'NO_MEMO' ? '' : memoValue,
            })
          }
        />
      </Box>
      {chosen !== 'NO_MEMO' && (
        <MemoTagField
          showLabel={false}
          label={t(`families.stellar.memoType.${chosen}`)}
          value={memoValue}
          error={error}
          onChange={text => patch({ memoValue: text })}
        />
      )}
    </Box>
  )
}
