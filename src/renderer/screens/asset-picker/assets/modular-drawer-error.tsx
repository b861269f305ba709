import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

type Props = { type?: 'backend' | 'noService'; onClick?: () => void }

export function ModularDrawerError({ type = 'backend', onClick }: Props) {
  const { t } = useTranslation()
  return (
    <Banner
      role="alert"
      appearance={type === 'backend' ? 'error' : 'info'}
      title={t(`modularAssetDrawer.errors.${type}.title`)}
      description={t(`modularAssetDrawer.errors.${type}.description`)}
      primaryAction={
        onClick && (
          <ActionButton appearance="transparent" size="sm" onClick={() => onClick()}>
            {t('modularAssetDrawer.errors.cta')}
          </ActionButton>
        )
      }
    />
  )
}
