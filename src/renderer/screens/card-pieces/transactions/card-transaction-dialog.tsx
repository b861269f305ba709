import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { PayCardTransaction } from '#packages/pay/card-api/card-protocol.ts'
import {
  formatCardFiatAmount,
  formatFundingAssets,
  getMerchantName,
  maskPanLast4,
} from '#packages/pay/flow-pay-card/card-amounts.ts'
import { formatCardDateTimeLabel } from '#packages/pay/flow-pay-card/card-dates.ts'
import { useCardFormatters } from '../use-card-formatters.ts'
import { CardCategoryIcon, findCardCategory } from './card-category-icon.tsx'
import { useWriteCardStatus } from './use-write-card-status.ts'

type Props = {
  transaction: PayCardTransaction | undefined
  onClose(): void
}

export const CardTransactionDialog = ({ transaction, onClose }: Props) => (
  <Dialog open={transaction !== undefined} onOpenChange={isOpen => isOpen || onClose()}>
    <DialogContent aria-describedby={undefined} data-testid="card-transaction-details">
      {transaction && (
        <>
          <DialogHeader
            title={getMerchantName(transaction.merchantNameLocation)}
            onClose={onClose}
          />
          <DialogBody className="gap-24">
            <Details transaction={transaction} />
          </DialogBody>
        </>
      )}
    </DialogContent>
  </Dialog>
)

const texts = 'payTab.cardTransactions'
const reasons = ['INSUFFICIENT_FUNDS', 'CARD_FROZEN', 'LIMIT_EXCEEDED', 'WRONG_PIN']

function Details({ transaction }: { transaction: PayCardTransaction }) {
  const { t } = useTranslation()
  const formatters = useCardFormatters()
  const writeStatus = useWriteCardStatus()
  const { declineReason, status, fundingSources, cashback, panLast4 } = transaction
  const isDeclined = status === 'DECLINED'
  const reason = reasons.find(name => name === declineReason) ?? 'other'
  const date = formatCardDateTimeLabel(
    transaction.dateTime,
    (key, values) => t(`${texts}.dates.${key}`, values),
    formatters.date,
    { locale: formatters.locale },
  )
  return (
    <>
      <div className="flex flex-col items-center gap-12 text-center">
        <CardCategoryIcon category={transaction.mccCategory} />
        <p className="heading-2-semi-bold tabular-nums">
          {formatCardFiatAmount(transaction, formatters.amount)}
        </p>
        {isDeclined && (
          <p className="body-2 text-balance text-muted">{t(`${texts}.declineReasons.${reason}`)}</p>
        )}
      </div>
      <dl className="flex flex-col gap-16">
        <Row name="status">{writeStatus(transaction) ?? t(`${texts}.status.CONFIRMED`)}</Row>
        <Row name="date">{date}</Row>
        <Row name="merchant">{transaction.merchantNameLocation}</Row>
        <Row name="category">
          {t(`${texts}.categories.${findCardCategory(transaction.mccCategory)}`)}
        </Row>
        <Row name="card">{panLast4 && maskPanLast4(panLast4)}</Row>
        <Row name="paidWith">
          {!isDeclined &&
            formatFundingAssets(fundingSources, formatters.amount)
              ?.split(' · ')
              .map(line => <div key={line}>{line}</div>)}
        </Row>
        <Row name="cashback">
          {cashback && formatters.amount(`+${cashback.amount}`, cashback.currency, 'crypto')}
        </Row>
      </dl>
    </>
  )
}

/** Nothing where there is nothing to tell. */
function Row({ name, children }: { name: string; children: ReactNode }) {
  const { t } = useTranslation()
  if (!children) return null
  return (
    <div className="flex justify-between gap-24 body-2">
      <dt className="shrink-0 text-muted">{t(`${texts}.details.${name}`)}</dt>
      <dd className="wrap-anywhere text-end tabular-nums">{children}</dd>
    </div>
  )
}
