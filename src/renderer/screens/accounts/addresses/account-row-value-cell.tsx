import type { AccountLike } from '#core/model/account.ts'
import {
  TableCellContent,
  TableCellContentDescription,
  TableCellContentTitle,
  TableCellItem,
} from '#design/norva/tables/table-cell-item.tsx'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { accountWorthSelector } from '../account-value.ts'
import { listHeldCurrencies } from './account-row-currencies-cell.tsx'
import { useAddressRowActions } from './address-row-actions.ts'

/** What the address holds is worth, above the amount where that is one of one asset. */
export function AccountRowValueCell({ row }: { row: AccountLike }) {
  const { hiddenTokenIds } = useAddressRowActions()
  const value = useAppSelector(accountWorthSelector)(row)
  const [moneyUnit] = useAppSelector(counterValueCurrencySelector).units
  const unit = useAccountUnit(row)
  const write = useAmountWriter()
  const holdsOneAsset = listHeldCurrencies(row, hiddenTokenIds).length === 1
  return (
    <TableCellItem align="end">
      <TableCellContent>
        <TableCellContentTitle className="tabular-nums">
          {value === undefined ? '-' : write(moneyUnit, value)}
        </TableCellContentTitle>
        {holdsOneAsset && (
          <TableCellContentDescription className="tabular-nums">
            {write(unit, row.balance)}
          </TableCellContentDescription>
        )}
      </TableCellContent>
    </TableCellItem>
  )
}
