import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { CurrencyNotice } from './currency-notice.tsx'

/** Says that a currency moves, lacks a feature for now or is about to leave the wallet. */
export function CurrencyStatusBanners({ currency }: { currency: CryptoCurrency }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const supportUrl = useLocalizedWebsiteUrl(getPageUrl('contactSupport'))
  const status = getCurrencyConfigForIdSafe(currency.id)?.status
  const makeLink = (key: string, href: string | undefined) => href && { text: t(key), href }

  switch (status?.type) {
    case 'migration':
      return (
        <CurrencyNotice link={makeLink('account.migrationBanner.contactSupport', supportUrl)}>
          <Trans
            i18nKey="account.migrationBanner.title"
            values={{ from: status.from, to: status.to }}
            components={[<SupportLink key="link" href={status.link || supportUrl} />]}
          />
        </CurrencyNotice>
      )
    case 'feature_unavailable':
      return (
        <CurrencyNotice>
          {t('account.featureUnavailable.title', {
            feature: t([
              `account.featureUnavailable.feature.${status.feature}`,
              'account.featureUnavailable.feature.other',
            ]),
          })}{' '}
          <SupportLink href={status.link || supportUrl}>
            {t('account.featureUnavailable.support')}
          </SupportLink>
        </CurrencyNotice>
      )
    case 'will_be_deprecated': {
      const phase = hasPassed(status.deprecated_date) ? 'past' : 'title'
      return (
        <CurrencyNotice
          link={makeLink('account.willBeDeprecatedBanner.learnMore', status.link || supportUrl)}
        >
          {t(
            [
              // Of a network that ends itself.
              `account.willBeDeprecatedBanner.${currency.id}.${phase}`,
              `account.willBeDeprecatedBanner.${phase}`,
            ],
            {
              currencyName: currency.name,
              deprecatedDate: new Date(status.deprecated_date).toLocaleDateString(locale, {
                dateStyle: 'long',
              }),
            },
          )}
        </CurrencyNotice>
      )
    }
    default:
      return null
  }
}

const hasPassed = (date: string) => new Date(date).getTime() <= Date.now()

type LinkProps = { href: string | undefined; children?: ReactNode }

/** Without an address there is nothing to press. */
const SupportLink = ({ href, children }: LinkProps) =>
  href && <Link onClick={() => openURL(href)}>{children}</Link>
