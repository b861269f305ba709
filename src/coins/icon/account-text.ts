import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'

/** For logs. */
export function formatAccountSpecifics({ currency, spendableBalance }: Account): string {
  const format = { showCode: true, disableRounding: true }
  return ` ${formatCurrencyUnit(currency.units[0], spendableBalance, format)} spendable. `
}
