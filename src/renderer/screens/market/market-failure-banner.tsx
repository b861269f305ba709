import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

/** Whatever was loaded before stays below it. */
export function MarketFailureBanner({ onRetry }: { onRetry(): void }) {
  const { t } = useTranslation()
  return (
    <Banner
      appearance="warning"
      title={t('market.failure.title')}
      description={t('market.failure.description')}
      primaryAction={
        <ActionButton size="sm" appearance="transparent" onClick={onRetry}>
          {t('common.tryAgain')}
        </ActionButton>
      }
    />
  )
}
