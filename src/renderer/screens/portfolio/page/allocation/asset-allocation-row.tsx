import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { getEnv } from '#core/env/env.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { getClickableProps } from '#design/norva/foundations/clickable-props.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { useContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { toSharePercent } from '#renderer/screens/asset/shares/account-shares.ts'
import { AllocationBar } from '#renderer/screens/asset/shares/allocation-bar.tsx'
import { CurrencyPrice } from '#renderer/screens/balance/price/currency-price.tsx'
import { getAssetPath } from '#renderer/shell/routes/asset-paths.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'

export const allocationGrid =
  'grid grid-cols-[minmax(0,1.2fr)_minmax(0,1fr)_minmax(0,1.4fr)_minmax(0,1fr)_minmax(0,1fr)] items-center gap-x-16 px-12'

const NAME_DELAY = 1200

type Props = {
  item: Pick<DistributionItem, 'currency' | 'amount' | 'distribution'>
  /** The bar stays empty until the list has come in sight. */
  isVisible: boolean
}

export function AssetAllocationRow({ item, isVisible }: Props) {
  const { currency, amount, distribution } = item
  const navigate = useNavigate()
  const color = useContrastedCurrencyColor(currency, useTheme().colors.background.card)
  const percent = toSharePercent(distribution)
  const writePercent = usePercentWriter()
  const progress = isVisible && !getEnv('PLAYWRIGHT_RUN') ? percent : 0

  function open() {
    setCurrentRouteName('asset allocation')
    void navigate(getAssetPath(currency.id))
  }
  return (
    <div
      {...getClickableProps({ onClick: open })}
      className={cn(
        allocationGrid,
        'h-56 cursor-pointer rounded-md body-2 text-base -outline-offset-2 outline-focus hover:bg-surface-hover focus-visible:outline-2',
      )}
    >
      <div className="flex min-w-0 items-center gap-12">
        <CryptoCurrencyIcon currency={currency} size={22} />
        <Tooltip delay={NAME_DELAY} content={currency.name}>
          <div className="truncate">{currency.name}</div>
        </Tooltip>
      </div>
      <CurrencyPrice from={currency} fontSize={4} />
      <div className="flex items-center gap-8">
        <span className="w-56 tabular-nums">{writePercent(percent, 0)}</span>
        <AllocationBar progressColor={color} progress={progress} />
      </div>
      <span className="truncate text-end">
        <FormattedAmount showCode val={amount} unit={currency.units[0]} />
      </span>
      <span className="truncate text-end">
        <CounterValue showCode currency={currency} value={amount} />
      </span>
    </div>
  )
}
