import type { IcpTransaction } from '#coins/internet_computer/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Recipient } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'

/** A neuron's account says nothing to anybody, but the device shows it. */
export default function SummaryRecipient({ transaction }: { transaction: IcpTransaction }) {
  const { t } = useTranslation()
  const { mode, neuronId } = transaction
  return (
    <>
      {mode === 'create_neuron' && <span>{t('internetComputer.stake.newNeuron')}</span>}
      {mode === 'increase_stake' && <span>{t('internetComputer.stake.neuron', { neuronId })}</span>}
      <Recipient {...transaction} />
    </>
  )
}
