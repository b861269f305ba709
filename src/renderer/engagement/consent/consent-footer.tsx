import { useTranslation } from '#core/display/use-translation.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { PolicyLink, type PolicyPage } from './policy-link.tsx'

type Props = { policy?: PolicyPage; onOpen?(): void }

/** The way to what exactly is sent. */
export function ConsentFooter({ policy = 'privacyPolicy', onOpen }: Props) {
  const { t } = useTranslation()
  if (!getPageUrl(policy)) return null
  return (
    <p className="text-center body-3 text-muted">
      {t('analyticsConsentModal.footer.lead')}{' '}
      <PolicyLink policy={policy} onOpen={onOpen}>
        {t('analyticsConsentModal.footer.privacyLink')}
      </PolicyLink>
    </p>
  )
}
