import { useTranslation } from '#core/display/use-translation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

type Props = { transaction: TransactionCommon & { mode?: string } }

/** The order to send everything names no sum, so there is none to compare. */
export function WholeBalanceHint({ transaction }: Props) {
  const { t } = useTranslation()
  const { useAllAmount, subAccountId, mode = 'send' } = transaction
  if (!useAllAmount || subAccountId || mode !== 'send') return null
  return (
    <p data-testid="whole-balance" className="text-center body-3 text-balance text-warning">
      {t('errors.WholeBalanceWarning.title')}. {t('errors.WholeBalanceWarning.description')}
    </p>
  )
}
