import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { useAsker } from '#design/norva/surfaces/dialog/asker.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'

/**
 * How to correct the amount or the recipient when an embedded app has chosen them: the user has no field
 * for them. Nothing where the error's own description will do.
 */
export function useAppAdvice(
  error: Error | undefined,
  { errors: { amount, recipient } }: Pick<TransactionStatus, 'errors'>,
): string | undefined {
  const { t } = useTranslation()
  const isAsked = useAsker() !== undefined
  const description = useErrorText(error, 'description')
  if (!isAsked || !error || ![amount, recipient].includes(error)) return undefined
  // Another amount would not pay the fee.
  if (isErrorNamed(error, 'NotEnoughGas', 'NotEnoughParentBalanceForFees')) return undefined
  if (isErrorNamed(error, 'NotEnoughBalance')) return t('sign.setByApp.balance')
  return `${description} ${t('sign.setByApp.others')}`.trim()
}
