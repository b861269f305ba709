import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { CurrencyNotice } from './currency-notice.tsx'

/** News about a currency, written into its configuration. */
export function CurrencyCustomBanner({ currency }: { currency: CryptoCurrency }) {
  const banner = getCurrencyConfigForIdSafe(currency.id)?.customBanner
  if (!banner?.isDisplay) return null
  const { bannerText = '', bannerLink = '', bannerLinkText = '' } = banner
  const link = bannerLink ? { text: bannerLinkText, href: bannerLink } : undefined
  return <CurrencyNotice link={link}>{bannerText}</CurrencyNotice>
}
