import type { Currency } from '#core/currencies/currency.ts'
import { CryptoIcon, type CryptoIconSize } from '../../norva/media/crypto-icon.tsx'
import { MediaImage } from '../../norva/media/media-image.tsx'

export type CryptoCurrencyIconProps = {
  currency: Currency
  /** In pixels; the next larger size that exists. */
  size: number
  /** Draws the letter of the currency in this colour in place of its logo. */
  overrideColor?: string | undefined
}

/** The logo of a coin or token; a fiat currency has none. */
export function CryptoCurrencyIcon(props: CryptoCurrencyIconProps) {
  const { currency, overrideColor } = props
  const size = roundCryptoIconSize(props.size)
  if (currency.type === 'FiatCurrency') return null
  const { id, ticker } = currency
  if (overrideColor)
    return (
      <MediaImage
        shape="circle"
        alt={ticker}
        fallback={ticker}
        fallbackColor={overrideColor}
        size={size}
      />
    )
  return (
    <CryptoIcon
      talisoId={id}
      ticker={ticker}
      size={size}
      {...(currency.type === 'TokenCurrency' && { network: currency.parentCurrencyId })}
    />
  )
}

const sizes = [16, 20, 24, 32, 40, 48] as const satisfies CryptoIconSize[]

/** The smallest size of a crypto icon that is not below these pixels, or else the largest. */
export const roundCryptoIconSize = (pixels: number) => sizes.find(size => size >= pixels) ?? 56
