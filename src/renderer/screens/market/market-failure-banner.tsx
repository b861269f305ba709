import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

/** Whatever was loaded before stays below it. */
export function MarketFailureBanner({ onRetry }: { onRetry(): void }) {
  const { t } = useTranslation()
  const title = t('market.failure.title')
  if (!getEnv('COINGECKO_API_URL')) {
    return <Banner title={title} description={t('market.failure.noService')} />
  }
  return (
    <Banner
      appearance="warning"
      title={title}
      description={t('market.failure.description')}
      primaryAction={
        <ActionButton size="sm" appearance="transparent" onClick={onRetry}>
          {t('common.tryAgain')}
        </ActionButton>
      }
    />
  )
}
