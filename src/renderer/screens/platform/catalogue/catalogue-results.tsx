import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Compass, Search, Warning } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { PLATFORM_CONSTANTS } from '#wallet-api/manifests/platform-constants.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { AppCard } from './app-card.tsx'
import type { Catalogue } from './use-catalogue.ts'

type Props = Pick<Catalogue, 'search' | 'hasFailed' | 'retry'> & {
  /** One below the other. */
  isList?: boolean
  onOpen(manifest: KovaAppManifest): void
}

export function CatalogueResults({ search, hasFailed, retry, isList, onOpen }: Props) {
  const { t } = useTranslation()
  const { input, isSearching, result } = search
  if (isSearching) {
    return (
      <div className="flex h-400 items-center justify-center">
        <LoadingSpinner size={40} />
      </div>
    )
  }
  if (hasFailed) {
    return (
      <MessagePage icon={Warning} title={t('platform.catalog.warnings.failed')}>
        <ActionButton appearance="gray" onClick={retry}>
          {t('common.tryAgain')}
        </ActionButton>
      </MessagePage>
    )
  }
  if (result.length === 0) {
    return input ? (
      <NothingFound text={input.trim()} />
    ) : (
      <MessagePage icon={Compass} title={t('platform.catalog.warnings.empty')} />
    )
  }
  return (
    <div className={cn('grid gap-16', !isList && 'grid-cols-3')}>
      {result.map(manifest => (
        <AppCard key={manifest.id} manifest={manifest} onClick={() => onOpen(manifest)} />
      ))}
    </div>
  )
}

/** Those who typed an address may want the page itself. */
function NothingFound({ text }: { text: string }) {
  const { t } = useTranslation()
  const isAddress = PLATFORM_CONSTANTS.WEB_ADDRESS.test(text)
  const address = /^[a-z][a-z+.-]*:/i.test(text) ? text : `https://${text}`
  return (
    <MessagePage
      icon={Search}
      title={t('platform.catalog.warnings.notFound')}
      description={
        isAddress
          ? t('platform.catalog.warnings.retrySearchKeywordAndUrl')
          : t('platform.catalog.warnings.retrySearchKeyword')
      }
    >
      {isAddress && (
        <Link
          appearance="accent"
          size="md"
          isExternal
          onClick={() => openURL(address, 'PlatformCatalogSearch')}
        >
          {t('platform.catalog.warnings.openAddress', { search: text })}
        </Link>
      )}
    </MessagePage>
  )
}
