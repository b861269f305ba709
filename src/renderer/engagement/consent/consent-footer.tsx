import { useTranslation } from '#core/display/use-translation.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { PolicyLink, type PolicyPage } from './policy-link.tsx'

/** The way to what exactly is sent. */
export function ConsentFooter({ policy = 'privacyPolicy' }: { policy?: PolicyPage }) {
  const { t } = useTranslation()
  if (!getPageUrl(policy)) return null
  return (
    <p className="text-center body-3 text-muted">
      {t('analyticsConsentModal.footer.lead')}{' '}
      <PolicyLink policy={policy}>{t('analyticsConsentModal.footer.privacyLink')}</PolicyLink>
    </p>
  )
}
