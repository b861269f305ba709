import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { CatalogueResults } from './catalogue-results.tsx'
import { useCatalogue } from './use-catalogue.ts'
import { useOpenApp } from './use-open-app.ts'

const HASHTAG = 'TalisoKova'

/** The embedded apps in one list, without search, categories and what the user has added. */
export function FlatCatalogueScreen() {
  const { t } = useTranslation()
  const { listed, search, ...catalogue } = useCatalogue()
  return (
    <div className="flex flex-col gap-24">
      <TrackPage category="Platform" name="Catalog" />
      <PageHeader title={t('platform.catalog.title')} />
      <SocialBanner />
      <CatalogueResults
        {...catalogue}
        search={{ ...search, result: listed }}
        isList
        onOpen={useOpenApp()}
      />
    </div>
  )
}

/** Needs the network's page for new posts. */
function SocialBanner() {
  const { t } = useTranslation()
  const page = getPageUrl('twitterShare')
  if (!page) return null

  function share(page: string) {
    const url = new URL(page)
    url.searchParams.set('text', t('platform.catalog.twitterBanner.tweetText'))
    url.searchParams.set('hashtags', HASHTAG)
    openURL(url.href)
  }

  return (
    <Alert
      type="twitter"
      bannerId="platform-twitter-notices"
      learnMoreLabel={`#${HASHTAG}`}
      onLearnMore={() => share(page)}
    >
      {t('platform.catalog.twitterBanner.description')}
    </Alert>
  )
}
