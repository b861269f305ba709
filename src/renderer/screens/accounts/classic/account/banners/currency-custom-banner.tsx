import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { TopBanner } from '#design/older/banners/top-banner.tsx'

/** News about a currency, written into its configuration. */
export function CurrencyCustomBanner({ currency }: { currency: CryptoCurrency }) {
  const banner = getCurrencyConfigForIdSafe(currency.id)?.customBanner
  if (!banner?.isDisplay) return null
  const { bannerText = '', bannerLink = '', bannerLinkText = '' } = banner
  return (
    <TopBanner
      status="warning"
      content={{ message: <b>{bannerText}</b> }}
      link={{ text: bannerLinkText, href: bannerLink }}
    />
  )
}
