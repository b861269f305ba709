import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'

/** For logs. */
export function formatAccountSpecifics({ currency, spendableBalance }: Account): string {
  return ` ${formatExactAmount(currency.units[0], spendableBalance)} spendable. `
}
