import { getAddressExplorerUrl, getDefaultExplorerView } from '#core/currencies/explorer-views.ts'
import type { Account } from '#core/model/account.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

/** Does nothing where no site shows it. */
export function openValidatorPage({ currency }: Account, address: string): void {
  const page = getAddressExplorerUrl(getDefaultExplorerView(currency), address)
  if (page) openURL(page)
}
