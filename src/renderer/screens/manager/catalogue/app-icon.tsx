import { useState } from 'react'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { MediaImage } from '#design/norva/media/media-image.tsx'
import { SquareCryptoIcon } from '#design/norva/media/square-crypto-icon.tsx'
import { useImageSource } from '#design/norva/media/use-image-source.ts'
import { type AppCatalogueEntry, getIconUrl } from '#device/manager/app-catalogue.ts'

type Props = { app: Pick<AppCatalogueEntry, 'currencyId' | 'icon' | 'name'>; size?: 24 | 40 }

export function AppIcon({ app: { currencyId, icon, name }, size = 40 }: Props) {
  const [isLoaded, setLoaded] = useState(false)
  const { source, onError } = useImageSource(getIconUrl(icon))
  const currency = currencyId ? findCryptoCurrencyById(currencyId) : undefined
  if (currency)
    return <SquareCryptoIcon talisoId={currency.id} ticker={currency.ticker} size={size} />
  if (!source) return <MediaImage fallback={name} size={size} />
  return (
    <span
      className={cn(
        'block shrink-0 overflow-hidden rounded-sm bg-muted',
        !isLoaded && 'animate-pulse',
      )}
      style={{ width: size, height: size }}
    >
      <img
        src={source}
        alt=""
        className={cn('size-full', !isLoaded && 'invisible')}
        onLoad={() => setLoaded(true)}
        onError={onError}
      />
    </span>
  )
}
