import { useState } from 'react'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import { trackTransactionClicked } from '#packages/pay/platform-pay-analytics/pay-events.ts'

/** The payment whose details are open. */
export function useCardTransactionSelection(page = 'Pay') {
  const [selectedTransaction, select] = useState<PayCardTransaction>()
  return {
    selectedTransaction,
    onOpenTransaction(transaction: PayCardTransaction): void {
      const source = transaction.fundingSources[0]?.currency.toUpperCase()
      void trackTransactionClicked({
        category: 'card',
        transaction: transaction.sign === 'CREDIT' ? 'in' : 'out',
        page,
        ...(source && { cardFundSourceAsset: source }),
      })
      select(transaction)
    },
    onClose: () => select(undefined),
  }
}
