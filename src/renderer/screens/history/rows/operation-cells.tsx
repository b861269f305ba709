import { Suspense } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { isTokenCurrency } from '#core/currencies/currency.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { useDiscreetMode } from '#design/host/host.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { DotIndicator } from '#design/norva/media/dot-indicator.tsx'
import {
  TableCellContent,
  TableCellContentDescription,
  TableCellContentTitle,
  TableCellItem,
} from '#design/norva/tables/table-cell-item.tsx'
import { RowButton } from '#design/norva/tables/table-rows.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useFamilyDetails } from '../drawer/use-operation-amount.ts'
import { getOperationTypeTranslationKeys } from '../operation-type-keys.ts'
import { getCounterpartyDirection, getOperationCounterpartyAddress } from './counterparty.ts'
import type { HistoryOperationRow } from './history-operation-row.ts'

type Props = { row: HistoryOperationRow }

/** What happened, and in which account and when; of what is not settled, only that. */
export function OperationTypeCell({ row, isDated = false }: Props & { isDated?: boolean }) {
  const { operation, account, parentAccount, currency, isPending, isUnread } = row
  const locale = useAppSelector(localeSelector)
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const accountName = useAccountName(mainAccount)
  const icon = (
    <CryptoIcon
      size={40}
      talisoId={currency.id}
      ticker={currency.ticker}
      network={isTokenCurrency(currency) ? currency.parentCurrencyId : undefined}
    />
  )
  return (
    <TableCellItem>
      {isUnread ? <DotIndicator aria-label={t('common.new')}>{icon}</DotIndicator> : icon}
      <TableCellContent>
        <TableCellContentTitle>
          <RowButton>
            {t(getOperationTypeTranslationKeys(operation.type, mainAccount.currency.family))}
          </RowButton>
        </TableCellContentTitle>
        {operation.hasFailed ? (
          <TableCellContentDescription className="text-error">
            {t('operationDetails.failed')}
          </TableCellContentDescription>
        ) : isPending ? (
          <TableCellContentDescription>
            {t('operationDetails.notConfirmed')}
          </TableCellContentDescription>
        ) : (
          <TableCellContentDescription className="flex">
            <span className="truncate">{accountName}</span>
            {isDated && (
              <span className="shrink-0 whitespace-pre">
                {` · ${row.date.toLocaleDateString(locale, { dateStyle: 'medium' })}`}
              </span>
            )}
          </TableCellContentDescription>
        )}
      </TableCellContent>
    </TableCellItem>
  )
}

/** The list does not wait for the code of a family. */
export const CounterpartyCell = ({ row }: Props) => (
  <Suspense>
    <FamilyCounterparty row={row} />
  </Suspense>
)

function FamilyCounterparty({ row: { operation, account, currency } }: Props) {
  const FamilyCell = useFamilyDetails(account)?.addressCell?.[operation.type]
  return FamilyCell ? (
    <FamilyCell operation={operation} currency={currency} />
  ) : (
    <Counterparty operation={operation} />
  )
}

type CounterpartyProps = {
  operation: Operation
  /** Hidden together with the amounts. */
  isPrivate?: boolean
}

/** With whom it was; nothing where the chain names no one. */
export function Counterparty({ operation, isPrivate = false }: CounterpartyProps) {
  const { t } = useTranslation()
  const isHidden = useDiscreetMode() && isPrivate
  const address = getOperationCounterpartyAddress(operation)
  if (!address) return null
  return (
    <span title={isHidden ? undefined : address}>
      <span className="text-muted">
        {t(`history.${getCounterpartyDirection(operation.type)}`)}{' '}
      </span>
      {isHidden ? '***' : shortAddress(address)}
    </span>
  )
}
