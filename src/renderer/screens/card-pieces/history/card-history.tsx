import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Table, TableBody, TableHeader } from '#design/norva/tables/table.tsx'
import { TableCellItem } from '#design/norva/tables/table-cell-item.tsx'
import { TableCell, TableHeaderCell } from '#design/norva/tables/table-cells.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import {
  RowButton,
  TableGroupHeaderRow,
  TableHeaderRow,
  TableRow,
} from '#design/norva/tables/table-rows.tsx'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import {
  formatCardFiatAmount,
  formatFundingSummary,
  getMerchantName,
} from '#packages/pay/flow-pay-card/card-amounts.ts'
import { formatCardDayLabel, formatCardTime } from '#packages/pay/flow-pay-card/card-dates.ts'
import { trackButtonClicked } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { CardArtwork } from '../face/card-artwork.tsx'
import { CardCategoryIcon } from '../transactions/card-category-icon.tsx'
import { CardTransactionDialog } from '../transactions/card-transaction-dialog.tsx'
import { useWriteCardStatus } from '../transactions/use-write-card-status.ts'
import type { CardFormatters } from '../use-card-formatters.ts'
import { useCardHistoryViewModel } from './use-card-history.ts'

const texts = 'payTab.cardTransactions'
const COLUMNS = 4

/** Payments with the card, by day. */
export function CardHistory({ asset }: { asset: string | undefined }) {
  const { t } = useTranslation()
  const model = useCardHistoryViewModel(asset)
  const { displayState, formatters, selection, onLoadMore, isLoadingMore } = model
  if (displayState.kind === 'loading')
    return (
      <div className="flex flex-col gap-8" aria-busy="true">
        {['1', '2', '3'].map(key => (
          <Skeleton key={key} component="list-item" />
        ))}
      </div>
    )
  if (displayState.kind !== 'ready')
    return <HistoryStatePanel kind={displayState.kind} retry={model.refetch} />

  return (
    <>
      <TableRoot
        appearance="plain"
        className="min-h-0 scrollbar-custom overflow-auto"
        data-testid="card-history"
      >
        <Table>
          <TableHeader>
            <CardHistoryColumnsHeader />
          </TableHeader>
          <TableBody>
            {displayState.groups.flatMap(({ day, items }) => [
              <TableGroupHeaderRow key={`day ${items[0]?.id}`} colSpan={COLUMNS}>
                {formatCardDayLabel(day, key => t(`${texts}.dates.${key}`), formatters.date)}
              </TableGroupHeaderRow>,
              ...items.map(item => (
                <PaymentRow
                  key={item.id}
                  transaction={item}
                  formatters={formatters}
                  onOpen={selection.onOpenTransaction}
                />
              )),
            ])}
          </TableBody>
        </Table>
        {onLoadMore && (
          <div className="flex justify-center p-16">
            <ActionButton size="sm" appearance="gray" loading={isLoadingMore} onClick={onLoadMore}>
              {t(`${texts}.history.loadMore`)}
            </ActionButton>
          </div>
        )}
      </TableRoot>
      <CardTransactionDialog
        transaction={selection.selectedTransaction}
        onClose={selection.onClose}
      />
    </>
  )
}

const columns = [
  ['transaction', 'start'],
  ['cashback', 'end'],
  ['funding', 'end'],
  ['amount', 'end'],
] as const

function CardHistoryColumnsHeader() {
  const { t } = useTranslation()
  return (
    <TableHeaderRow stickyHeader={false}>
      {columns.map(([name, align]) => (
        <TableHeaderCell key={name} align={align} data-testid={`card-history-column-${name}`}>
          {t(`${texts}.history.columns.${name === 'funding' ? 'fundingSources' : name}`)}
        </TableHeaderCell>
      ))}
    </TableHeaderRow>
  )
}

type RowProps = {
  transaction: PayCardTransaction
  formatters: CardFormatters
  onOpen(transaction: PayCardTransaction): void
}

function PaymentRow({ transaction, formatters, onOpen }: RowProps) {
  const { t } = useTranslation()
  const writeStatus = useWriteCardStatus()
  const { cashback, dateTime } = transaction
  const time = formatCardTime(dateTime, formatters.locale)
  return (
    <TableRow clickable onClick={() => onOpen(transaction)}>
      <TableCell>
        <TableCellItem>
          <CardCategoryIcon category={transaction.mccCategory} size={40} />
          <div className="min-w-0">
            <RowButton className="body-2">
              {getMerchantName(transaction.merchantNameLocation)}
            </RowButton>
            <div className="truncate body-3 text-muted">
              {[writeStatus(transaction), time].filter(Boolean).join(' · ')}
            </div>
          </div>
        </TableCellItem>
      </TableCell>
      <TableCell align="end" className="body-2 tabular-nums">
        {cashback && formatters.amount(`+${cashback.fiatAmount}`, cashback.fiatCurrency, 'fiat')}
      </TableCell>
      <TableCell align="end" className="body-2 text-muted tabular-nums">
        {formatFundingSummary(
          transaction,
          count => t(`${texts}.history.paidWithAssets`, { count }),
          formatters.amount,
        )}
      </TableCell>
      <TableCell align="end" className="body-2 tabular-nums">
        {formatCardFiatAmount(transaction, formatters.amount)}
      </TableCell>
    </TableRow>
  )
}

type PanelProps = { kind: 'signedOut' | 'unclaimed' | 'error' | 'empty'; retry(): void }

function HistoryStatePanel({ kind, retry }: PanelProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  function goToPay(): void {
    void trackButtonClicked({ button: 'card banner', page: 'History' })
    void navigate('/paytab')
  }
  return (
    <div
      data-testid={`card-history-${kind}`}
      className="flex grow flex-col items-center justify-center gap-24 text-center"
    >
      <div className="w-400 max-w-full">
        <CardArtwork isFaded />
      </div>
      <div className="-mt-40 flex max-w-400 flex-col gap-8">
        <h2 className="heading-4-semi-bold">{t(`${texts}.history.${kind}.title`)}</h2>
        <p className="body-2 text-balance text-muted">
          {t(`${texts}.history.${kind}.description`)}
        </p>
      </div>
      {kind === 'error' ? (
        <ActionButton appearance="gray" icon={Refresh} onClick={retry}>
          {t('common.tryAgain')}
        </ActionButton>
      ) : (
        kind !== 'empty' && (
          <ActionButton onClick={goToPay}>{t(`${texts}.history.goToPay`)}</ActionButton>
        )
      )}
    </div>
  )
}
