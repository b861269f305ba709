import {
  getAddressExplorerUrl,
  getDefaultExplorerView,
  getStakePoolExplorerUrl,
} from '#core/currencies/explorer-views.ts'
import type { Account } from '#core/model/account.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { getPreferredValidator } from '../preferred-validator.ts'

/** Nothing where no site shows it. */
export function findValidatorPage({ currency }: Account, address: string): string | undefined {
  const isPreferred = getPreferredValidator(currency.id)?.toLowerCase() === address.toLowerCase()
  const ownPage = isPreferred ? getPageUrl('talisoValidator') : undefined
  if (ownPage) return ownPage
  // Sei's validators have addresses of its Cosmos side, which no explorer of an EVM chain knows.
  const isUnknown = !!currency.ethereumLikeInfo && !address.startsWith('0x')
  if (isUnknown) return undefined
  const view = getDefaultExplorerView(currency)
  return getStakePoolExplorerUrl(view, address) ?? getAddressExplorerUrl(view, address)
}

export function openValidatorPage(account: Account, address: string): void {
  const page = findValidatorPage(account, address)
  if (page) openPage(page)
}

/** Some stake with themselves: of an address, analytics learn only the site. */
export const openPage = (page: string): void => openURL(page, 'OpenURL', {}, { sensitive: true })
