import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { selectInterestRates } from '#core/market/assets-data.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { NetworksConfiguration } from '../opening/picker-configuration.ts'
import { AssetBalanceElement } from '../rows/asset-balance-element.tsx'
import { getInterestRate } from '../rows/interest-rate.ts'
import { InterestRateTag } from '../rows/interest-rate-tag.tsx'
import { useHoldings } from '../rows/use-holdings.ts'
import { getNetworkAccountCounts } from './network-account-counts.ts'
import type { NetworkRow } from './network-item.tsx'

/** Those where the user has accounts come first. */
export function useNetworkRows(
  currencies: CryptoOrTokenCurrency[],
  { leftElement, rightElement }: NetworksConfiguration = {},
): NetworkRow[] {
  const { t } = useTranslation()
  const counts = getNetworkAccountCounts(currencies, useAppSelector(shallowAccountsSelector), t)
  const rates = useAppSelector(selectInterestRates)
  const holdings = useHoldings()
  const showsCount = leftElement?.startsWith('numberOfAccounts')
  const rows = currencies.map((currency, index) => {
    const { amount = 0, countervalue } = holdings.get(currency.id) ?? {}
    const { asset, label } = counts[index] as (typeof counts)[number]
    return {
      currency: asset,
      description: showsCount && label,
      apy: leftElement === 'numberOfAccountsAndApy' && (
        <InterestRateTag {...getInterestRate(currency, rates)} />
      ),
      rightElement: rightElement === 'balance' && (
        <AssetBalanceElement
          currency={currency}
          balance={new BigNumber(amount)}
          fiatValue={countervalue}
        />
      ),
    }
  })
  const hasAccounts = (_: NetworkRow, index: number) => (counts[index]?.count ?? 0) > 0
  const others = rows.filter((row, index) => !hasAccounts(row, index))
  return [...rows.filter(hasAccounts), ...others]
}
