import type { ReactNode } from 'react'
import { useLocalizedUrl, useOpenLink } from '#core/browser/use-links.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { AppUnavailableNotice } from './app-unavailable-notice.tsx'

const ARTICLE = '/article/Why-Taliso-Complies-with-Sanctions'

/** In some regions the maker may not offer the wallet. */
export function AppAvailabilityGate({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const { enabled, params } = useFeature('appAvailability')
  const openLink = useOpenLink()
  const { support } = getMakerSites()
  const articleUrl = useLocalizedUrl(support + ARTICLE)
  if (!enabled || params?.status !== 'unavailable' || params.reason !== 'geoBlocked') {
    return children
  }
  const action = { label: t('geoBlocking.learnMore'), onOpenLearnMore: () => openLink(articleUrl) }
  return (
    <AppUnavailableNotice
      title={t('geoBlocking.title')}
      description={t('geoBlocking.description')}
      action={support ? action : undefined}
    />
  )
}
