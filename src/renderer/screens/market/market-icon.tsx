import type { MarketItem } from '#core/market/market-api.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { MediaImage } from '#design/norva/media/media-image.tsx'

type Props = { entry: Pick<MarketItem, 'talisoIds' | 'ticker' | 'name' | 'image'> }

/** The wallet's own icon of a coin that it knows, else the market's picture. */
export function MarketIcon({ entry }: Props) {
  const { talisoIds, ticker, name, image } = entry
  const [currencyId] = talisoIds
  return currencyId && ticker ? (
    <CryptoIcon talisoId={currencyId} ticker={ticker} size={32} />
  ) : (
    <MediaImage src={image} alt="" fallback={name} size={32} shape="circle" />
  )
}
