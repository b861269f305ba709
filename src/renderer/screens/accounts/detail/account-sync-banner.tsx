import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { useAccountSync } from '../use-account-sync.ts'

/** Says that the figures below may be old, and why. */
export function AccountSyncBanner({ accountId }: { accountId: string }) {
  const { t } = useTranslation()
  const { error, pending, retry } = useAccountSync(accountId)
  const title = useErrorText(error)
  const description = useErrorText(error, 'description')
  if (!error) return null
  return (
    <Banner
      appearance="warning"
      title={title}
      description={description}
      primaryAction={
        <ActionButton appearance="transparent" size="sm" loading={pending} onClick={retry}>
          {t('common.tryAgain')}
        </ActionButton>
      }
    />
  )
}
