import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency, Currency, Unit } from '#core/currencies/currency.ts'
import { type AmountFormat, formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { getThemeColor, type ThemeColor } from '#design/older/kit/theme/style-properties.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Text, type TextProps } from '#design/older/layout/text.tsx'
import { IconChartLine } from '#design/older/text-pieces/small-icons.tsx'
import { getContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { NoCountervaluePlaceholder } from '#design/wallet/currency/counter-value.tsx'
import { getPriceDigits } from './price-digits.ts'
import { useUnitPrice } from './use-unit-price.ts'

type GlyphProps = {
  color?: ThemeColor | undefined
  withActivityColor?: ThemeColor | undefined
  withActivityCurrencyColor?: boolean | undefined
  iconSize?: number | undefined
}

type Props = GlyphProps &
  Pick<TextProps, 'fontSize' | 'fontWeight'> &
  Pick<AmountFormat, 'showAllDigits' | 'dynamicSignificantDigits' | 'staticSignificantDigits'> & {
    from: CryptoOrTokenCurrency
    to?: Currency | undefined
    unit?: Unit | undefined
    /** In place of today's. */
    rate?: BigNumber | undefined
    /** Writes "1 BTC = " before the price. */
    withEquality?: boolean | undefined
    withIcon?: boolean | undefined
    placeholder?: ReactNode
  }

/** What one unit of a currency costs. */
export function CurrencyPrice(props: Props) {
  const { from, to, unit, rate, withEquality, withIcon = true, placeholder, ...rest } = props
  const { color = 'neutral.c100', fontSize, fontWeight, showAllDigits, ...others } = rest
  const { dynamicSignificantDigits, staticSignificantDigits } = others
  const locale = useDisplayLocale()
  const price = useUnitPrice(from, to, unit, rate)
  if (!price.counterValue || price.counterValue.isZero())
    return <NoCountervaluePlaceholder placeholder={placeholder} />

  const priceUnit = price.counterValueCurrency.units[0]
  const shared = { locale, showCode: true }
  const one = formatCurrencyUnit(price.effectiveUnit, new BigNumber(price.valueNum), shared)
  return (
    <Text
      color={color}
      fontSize={fontSize}
      fontWeight={fontWeight}
      style={{ display: 'inline-flex', alignItems: 'center', gap: 4, whiteSpace: 'nowrap' }}
    >
      {withIcon && <ActivityGlyph {...props} />}
      {withEquality && `${one}\u00a0=\u00a0`}
      {formatCurrencyUnit(priceUnit, price.counterValue, {
        ...shared,
        dynamicSignificantDigits,
        staticSignificantDigits,
        ...(showAllDigits && { showAllDigits, disableRounding: true, subMagnitude: 1 }),
        ...getPriceDigits(priceUnit, price.counterValue),
      })}
    </Text>
  )
}

function ActivityGlyph({ from, iconSize = 12, ...colors }: GlyphProps & Pick<Props, 'from'>) {
  const theme = useTheme()
  const { withActivityColor, withActivityCurrencyColor, color = 'neutral.c100' } = colors
  const currencyColor =
    withActivityCurrencyColor && getContrastedCurrencyColor(from, theme.colors.background.card)
  return (
    <span style={{ color: getThemeColor(theme, withActivityColor ?? (currencyColor || color)) }}>
      <IconChartLine size={iconSize} />
    </span>
  )
}
