import type { IcpTransaction } from '#coins/internet_computer/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'

/** When what is staked comes back. */
export default function StakeRow({ transaction }: { transaction: IcpTransaction }) {
  const { t } = useTranslation()
  const { mode } = transaction
  if (mode !== 'create_neuron' && mode !== 'increase_stake') return null
  return (
    <SummaryRow label={t('internetComputer.stake.comesBack')}>
      {t(`internetComputer.stake.${mode}`)}
    </SummaryRow>
  )
}
