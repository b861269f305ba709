import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

type Props = { isVisible: boolean; onOpenPerps(): void }

export function PerpsAccountBanner({ isVisible, onOpenPerps }: Props) {
  const { t } = useTranslation()
  if (!isVisible) return null
  return (
    <Banner
      title={t('perpsAccountBanner.title')}
      description={t('perpsAccountBanner.description')}
      primaryAction={
        <ActionButton appearance="gray" size="sm" onClick={onOpenPerps}>
          {t('perpsAccountBanner.cta')}
        </ActionButton>
      }
    />
  )
}
