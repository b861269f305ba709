import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Sender } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'

/** The account whose key signs. */
export function SignerRow({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  return (
    <SummaryRow label={t('send.steps.details.from')}>
      <Sender account={account} />
    </SummaryRow>
  )
}
