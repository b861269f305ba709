import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { CustomFeeField } from '#core/model/send-features.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { CustomFeeInput } from './custom-fees-view.tsx'
import { readFee, writeFee } from './fee-text.ts'

/** What stands in the fields and what is wrong with it. */
export function useFeeInputs(
  fields: readonly CustomFeeField[],
  typed: Readonly<Record<string, string>>,
  { errors }: TransactionStatus,
): CustomFeeInput[] {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)

  function findError({ key, unit, statusKey = key }: CustomFeeField, text: string) {
    if (text && !readFee(text, unit))
      return t(`newSendFlow.customFees.${unit.magnitude > 0 ? 'noNumber' : 'noWholeNumber'}`)
    const error = errors[statusKey]
    const keys = [`errors.${error?.name}.title`, 'errors.generic.title']
    return error && t(keys, { replace: { ...error, message: error.message } })
  }

  return fields.map(field => {
    const { key, value, unit, suggestedRange, helper, hint } = field
    const text = typed[key] ?? writeFee(value, unit)
    const write = (fee: BigNumber) =>
      formatCurrencyUnit(unit, fee, { locale, disableRounding: true })
    const label = t(`newSendFlow.customFees.${key}`)
    return {
      key,
      label: unit.code ? `${label} (${unit.code})` : label,
      unit,
      value: text,
      error: findError(field, text),
      hint: hint && t(hint),
      suggestedRange: suggestedRange && {
        min: write(suggestedRange.min),
        max: write(suggestedRange.max),
      },
      helperLabel: helper && t(`newSendFlow.customFees.${helper.key}`),
      helperValue: helper?.value ? write(helper.value) : null,
    }
  })
}
