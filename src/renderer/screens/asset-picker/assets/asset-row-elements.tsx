import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useUsdToFiatRate } from '#core/countervalues/use-usd-rate.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { getPriceDigits } from '#renderer/screens/balance/price/price-digits.ts'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetsConfiguration } from '../opening/picker-configuration.ts'
import { AssetBalanceElement } from '../rows/asset-balance-element.tsx'
import { getInterestRate } from '../rows/interest-rate.ts'
import { InterestRateTag } from '../rows/interest-rate-tag.tsx'
import { MarketPriceIndicator } from '../rows/market-price-indicator.tsx'
import type { OfferedAsset } from './offered-assets.ts'

type Props = { asset: OfferedAsset; data: AssetsData | undefined }
type ElementName = NonNullable<
  AssetsConfiguration['leftElement'] | AssetsConfiguration['rightElement']
>

/** What the configuration can put on the row of an asset. */
const elements: Record<ElementName, ((props: Props) => ReactNode) | undefined> = {
  balance: ({ asset }) => <AssetBalanceElement {...asset} />,
  apy: ({ asset: { currency, currencies }, data }) => (
    <InterestRateTag {...getInterestRate(currency, data?.interestRates, currencies)} />
  ),
  marketTrend: MarketTrend,
  undefined: undefined,
}

export function drawAssetElement(name: ElementName | undefined, props: Props): ReactNode {
  const Element = name && elements[name]
  return Element && <Element {...props} />
}

function MarketTrend({ asset, data }: Props) {
  const to = useAppSelector(counterValueCurrencySelector)
  const locale = useAppSelector(localeSelector)
  const { rate } = useUsdToFiatRate(to.ticker)
  const { price, priceChangePercentage24h } = data?.markets[asset.id] ?? {}
  if (!price || !rate) return null
  const unit = to.units[0]
  const amount = new BigNumber(price * rate).shiftedBy(unit.magnitude)
  return (
    <MarketPriceIndicator
      percent={priceChangePercentage24h ?? 0}
      price={formatCurrencyUnit(unit, amount, {
        locale,
        showCode: true,
        ...getPriceDigits(unit, amount),
      })}
    />
  )
}
