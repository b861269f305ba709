import { useTranslation } from '#core/display/use-translation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

/** The order to send everything names no sum, so there is none to compare. */
export function WholeBalanceHint({ transaction }: { transaction: TransactionCommon }) {
  const { t } = useTranslation()
  if (!transaction.useAllAmount || transaction.subAccountId) return null
  return (
    <p data-testid="ton-whole-balance" className="text-center body-3 text-balance text-warning">
      {t('errors.TonWholeBalanceWarning.title')}. {t('errors.TonWholeBalanceWarning.description')}
    </p>
  )
}
