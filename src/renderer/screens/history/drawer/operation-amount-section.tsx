import { useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { UiDivider } from '#design/older/kit/elements/ui-divider.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { DetailsRow } from './details-row.tsx'
import { OpDetailsTitle } from './op-details-styles.tsx'
import { useOperationAmount } from './use-operation-amount.ts'

type Props = { operation: Operation; account: AccountLike }

/** What the moved amount was worth then, and is worth now. */
export function OperationAmountSection({ operation, account }: Props) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const [now] = useState(() => new Date())
  const amount = useOperationAmount(operation, account)
  const moments = [
    { label: t('calendar.transactionDate'), date: operation.date },
    { label: t('operationDetails.currentValue'), date: now },
  ]
  return (
    <section>
      <OpDetailsTitle as="h3">{t('operationDetails.amount')}</OpDetailsTitle>
      <UiDivider />
      {moments.map(({ label, date }) => (
        <DetailsRow
          key={label}
          label={`${label} ${date.toLocaleDateString(locale, { dateStyle: 'long' })}`}
        >
          <CounterValue
            alwaysShowSign
            color="neutral.c70"
            currency={getAccountCurrency(account)}
            value={amount}
            date={date}
          />
        </DetailsRow>
      ))}
    </section>
  )
}
