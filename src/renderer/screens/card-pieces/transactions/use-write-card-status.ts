import { useTranslation } from '#core/display/use-translation.ts'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'

const named = ['PENDING', 'DECLINED', 'REVERTED']

/** What became of a payment. Nothing where it was simply paid. */
export function useWriteCardStatus() {
  const { t } = useTranslation()
  return ({ status }: PayCardTransaction): string | undefined => {
    if (status === 'CONFIRMED') return undefined
    // A new one is named as the issuer names it.
    return named.includes(status) ? t(`payTab.cardTransactions.status.${status}`) : status
  }
}
