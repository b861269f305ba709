import { useTranslation } from '#core/display/use-translation.ts'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { DetailsAmountRow } from './details-amount-row.tsx'
import { DetailsRow } from './details-row.tsx'
import type { FoundOperation, OperationFacts } from './operation-facts.ts'

/** How a payment parts into what arrived and what the network took. */
export function OperationCosts({ operation, account, sent, fee }: FoundOperation & OperationFacts) {
  const { t } = useTranslation()
  return (
    <>
      {sent && (
        <DetailsAmountRow account={account} label={t('operationDetails.sent')} amount={sent} />
      )}
      {fee && (
        <DetailsRow label={t('operationDetails.fee')}>
          <span>
            <CurrencyUnitValue
              showCode
              disableRounding
              unit={fee.currency.units[0]}
              value={fee.amount}
            />{' '}
            <CounterValue
              currency={fee.currency}
              value={fee.amount}
              date={operation.date}
              prefix="("
              suffix=")"
              placeholder=""
            />
          </span>
        </DetailsRow>
      )}
    </>
  )
}
