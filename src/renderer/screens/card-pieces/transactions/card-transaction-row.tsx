import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import {
  formatCardFiatAmount,
  formatFundingSummary,
  getMerchantName,
} from '#packages/pay/flow-pay-card/card-amounts.ts'
import { formatTransactionDate } from '#packages/pay/flow-pay-card/card-dates.ts'
import { useCardFormatters } from '../use-card-formatters.ts'
import { CardCategoryIcon } from './card-category-icon.tsx'
import { useWriteCardStatus } from './use-write-card-status.ts'

type Props = {
  transaction: PayCardTransaction
  onOpen(transaction: PayCardTransaction): void
}

export function CardTransactionRow({ transaction, onOpen }: Props) {
  const { t } = useTranslation()
  const formatters = useCardFormatters()
  const writeStatus = useWriteCardStatus()
  const funding = formatFundingSummary(
    transaction,
    count => t('payTab.cardTransactions.history.paidWithAssets', { count }),
    formatters.amount,
  )
  const date = formatTransactionDate(transaction.dateTime, formatters.date)
  return (
    <ListItem
      data-testid={`card-transactions-item-${transaction.id}`}
      onClick={() => onOpen(transaction)}
    >
      <ListItemLeading>
        <CardCategoryIcon category={transaction.mccCategory} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{getMerchantName(transaction.merchantNameLocation)}</ListItemTitle>
        <ListItemDescription>
          {[writeStatus(transaction), date].filter(Boolean).join(' · ')}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent>
          <ListItemTitle>{formatCardFiatAmount(transaction, formatters.amount)}</ListItemTitle>
          {funding && <ListItemDescription>{funding}</ListItemDescription>}
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}
