import { countSpentRecords } from '#coins/aleo/transaction/record-use.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: AleoTransaction
}

/** Unverified: how long a device takes for one record. */
const SECONDS = 10

export function useSigningTime(): (records: number) => string {
  const { t } = useTranslation()
  return records => {
    const seconds = records * SECONDS
    return seconds < 60
      ? `≈ ${seconds} ${t('time.second_short')}`
      : `≈ ${Math.round(seconds / 60)} ${t('time.minute_short')}`
  }
}

/** In the newer send dialog, below the amount. */
export function SigningTimeRow(props: Props) {
  const { t } = useTranslation()
  const write = useSigningTime()
  const records = countSpentRecords(props)
  if (records === 0) return null
  const label = t('aleo.send.amount.signingTime.label')
  return (
    <div
      data-testid="aleo-send-estimated-time-row"
      className="flex min-h-32 items-center justify-between gap-16 body-2"
    >
      <span className="flex items-center gap-4">
        {label}
        <KitTooltip>
          <KitTooltipTrigger>
            <InteractiveIcon
              icon={Information}
              size={16}
              aria-label={label}
              data-testid="aleo-send-estimated-time-info"
            />
          </KitTooltipTrigger>
          <KitTooltipContent>{t('aleo.send.amount.signingTime.description')}</KitTooltipContent>
        </KitTooltip>
      </span>
      <span data-testid="aleo-send-estimated-time-value" className="body-2-semi-bold">
        {write(records)}
      </span>
    </div>
  )
}

/** In the older one's summary. */
export function RecordRows(props: Props) {
  const { t } = useTranslation()
  const write = useSigningTime()
  const records = countSpentRecords(props)
  if (records === 0) return null
  return (
    <>
      <SummaryRow label={t('aleo.send.summary.recordsUsed')}>{records}</SummaryRow>
      <SummaryRow label={t('aleo.send.amount.signingTime.label')}>{write(records)}</SummaryRow>
    </>
  )
}
