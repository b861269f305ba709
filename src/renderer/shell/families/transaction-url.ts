import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import {
  getDefaultExplorerView,
  getTransactionExplorerUrl,
} from '#core/currencies/explorer-views.ts'
import type { ExplorerOperation } from './family-ui-module.ts'
import { getFamilyUiModule } from './family-ui-modules.ts'

/**
 * Where people can look at a transaction, if there is a site for it. Some families' explorers know it by
 * another name, so the component that asks may have to wait for the family's pieces.
 */
export function findTransactionUrl(
  currency: CryptoCurrency,
  operation: ExplorerOperation,
): string | undefined {
  if (!operation.hash) return undefined
  const view = getDefaultExplorerView(currency)
  const family = getFamilyUiModule(getCurrencyFamily(currency))
  return family?.getTransactionExplorer
    ? family.getTransactionExplorer(view, operation)
    : getTransactionExplorerUrl(view, operation.hash)
}
