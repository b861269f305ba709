import type { ComponentPropsWithRef } from 'react'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnv } from '#core/env/env.ts'
import { cn } from '../foundations/class-names.ts'
import { knownTokenColors } from './coin-mark-names.ts'
import { getDecorativeBackground } from './decorative-colors.ts'
import { MediaImage, type MediaImageProps } from './media-image.tsx'
import { useCoinMark } from './use-coin-mark.ts'

/** The badge takes about two fifths of the icon; a small icon has no room for one. */
const badgeSizes = {
  16: undefined,
  20: undefined,
  24: 12,
  32: 16,
  40: 16,
  48: 20,
  56: 24,
  64: 24,
  72: 32,
} as const

export type CryptoIconSize = keyof typeof badgeSizes

export type CryptoIconProps = Omit<ComponentPropsWithRef<'span'>, 'children'> &
  Pick<MediaImageProps, 'shape' | 'loading' | 'disabled'> & {
    /** Id of the coin or token. */
    talisoId: string
    ticker: string
    /** Id of the coin on whose network a token lives, shown as a badge. */
    network?: string
    size?: CryptoIconSize
  }

/** The logo of a coin or token. Without a picture service a coin's mark, else a letter, in its colour. */
export function CryptoIcon({
  talisoId,
  ticker,
  network,
  size = 24,
  shape = 'circle',
  loading,
  disabled,
  className,
  ...attributes
}: CryptoIconProps) {
  const badgeSize = badgeSizes[size]
  const shared = { shape, loading, disabled, imgLoading: 'lazy' } as const
  return (
    <span className={cn('relative inline-flex shrink-0 align-middle', className)} {...attributes}>
      <Logo {...shared} currencyId={talisoId} ticker={ticker} alt={ticker} size={size} />
      {network && badgeSize && !loading && (
        <Logo
          {...shared}
          currencyId={network}
          ticker={network}
          alt={findCryptoCurrencyById(network)?.name ?? network}
          size={badgeSize}
          className="absolute -right-2 -bottom-2 outline-2 outline-offset-0 outline-base-inverted"
        />
      )}
    </span>
  )
}

type LogoProps = MediaImageProps & { currencyId: string; ticker: string }

function Logo({ currencyId, ticker, ...image }: LogoProps) {
  const coin = findCryptoCurrencyById(currencyId)
  const mark = useCoinMark(currencyId)
  const pictures = getEnv('ASSET_CDN_URL')
  return (
    <MediaImage
      {...image}
      {...(pictures && {
        src: `${pictures}/icons/currencies/${encodeURIComponent(currencyId)}.svg`,
      })}
      fallback={coin?.ticker ?? ticker}
      fallbackMark={mark}
      // By the id, as the mark: a token that only carries the ticker of another looks different.
      fallbackColor={
        coin?.color ?? knownTokenColors.get(currencyId) ?? getDecorativeBackground(currencyId)
      }
    />
  )
}
