import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import { CardTransactionRow } from './card-transaction-row.tsx'

export const LATEST = 3

type Props = {
  transactions: readonly PayCardTransaction[]
  onOpen(transaction: PayCardTransaction): void
}

export const LatestCardTransactions = ({ transactions, onOpen }: Props) => (
  <div>
    {transactions.slice(0, LATEST).map(transaction => (
      <CardTransactionRow key={transaction.id} transaction={transaction} onOpen={onOpen} />
    ))}
  </div>
)
