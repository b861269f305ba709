import { hasPrivateSource, isSelfTransfer } from '#coins/aleo/modes.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Recipient } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'

/** Both balances have one address: it does not tell which of them gets the coins. */
export default function SummaryRecipient({ transaction }: { transaction: AleoTransaction }) {
  const { t } = useTranslation()
  const target = hasPrivateSource(transaction) ? 'toPublicBalance' : 'toPrivateBalance'
  return (
    <>
      {isSelfTransfer(transaction) && <span>{t(`newSendFlow.aleo.${target}.label`)}</span>}
      <Recipient {...transaction} />
    </>
  )
}
