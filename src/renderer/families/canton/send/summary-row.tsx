import { findTransferWindow } from '#coins/canton/transaction/intent.ts'
import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'

export default function ExpiryRow({ transaction }: { transaction: CantonTransaction }) {
  const { t } = useTranslation()
  const texts = 'families.canton.expiryDuration'
  const { textKey } = findTransferWindow(transaction.expireInSeconds)
  return <SummaryRow label={t(`${texts}.summaryLabel`)}>{t(`${texts}.${textKey}`)}</SummaryRow>
}
