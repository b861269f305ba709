import { getAccountPairsForCurrency } from '#core/accounts/account-pairs.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency, CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { getNetworkId } from '../assets/offered-assets.ts'

type Translate = ReturnType<typeof useTranslation>['t']
export type NetworkAccountCount = { asset: CryptoCurrency; count: number; label: string }

/** How many accounts the user has on the network of each currency. */
export function getNetworkAccountCounts(
  currencies: readonly CryptoOrTokenCurrency[],
  accounts: readonly Account[],
  t: Translate,
): NetworkAccountCount[] {
  return currencies.map(currency => {
    const asset = getCryptoCurrencyById(getNetworkId(currency))
    const count = getAccountPairsForCurrency(asset, accounts).length
    return { asset, count, label: t('modularAssetDrawer.accountCount', { count }) }
  })
}
