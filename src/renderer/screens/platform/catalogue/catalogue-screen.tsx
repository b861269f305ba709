import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Clock, Download } from '#design/norva/icons/icon-set.tsx'
import { Select } from '#design/norva/menus/select.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { AppRow } from './app-row.tsx'
import { CatalogueResults } from './catalogue-results.tsx'
import { type Catalogue, useCatalogue } from './use-catalogue.ts'
import { useOpenApp } from './use-open-app.ts'

/** All embedded apps that the wallet knows of. */
export function CatalogueScreen() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const catalogue = useCatalogue()
  const openApp = useOpenApp()
  const { localApps, recentlyUsed } = catalogue
  return (
    <div className="flex flex-col gap-32">
      <TrackPage category="Platform" name="Catalog" />
      <PageHeader title={t('platform.catalog.title')} />
      {localApps.length > 0 && (
        <Section icon={Download} title={t('platform.catalog.section.locallyLoaded')}>
          {localApps.map(manifest => (
            <AppRow
              key={manifest.id}
              manifest={manifest}
              onClick={() => void navigate(`/platform/${encodeURIComponent(manifest.id)}`)}
            />
          ))}
        </Section>
      )}
      {recentlyUsed.data.length > 0 && (
        <Section
          icon={Clock}
          title={t('platform.catalog.section.recentlyUsed')}
          trailing={
            <button
              type="button"
              className="cursor-pointer body-2-semi-bold text-muted hover:text-muted-hover"
              onClick={recentlyUsed.clear}
            >
              {t('platform.catalog.section.clear')}
            </button>
          }
        >
          {recentlyUsed.data.map(({ manifest, usedAt }) => (
            <AppRow
              key={manifest.id}
              manifest={manifest}
              usedAt={usedAt}
              onClick={() => openApp(manifest)}
            />
          ))}
        </Section>
      )}
      <div className="flex flex-col gap-24">
        <SearchBar {...catalogue} />
        <CatalogueResults {...catalogue} onOpen={openApp} />
      </div>
    </div>
  )
}

type SectionProps = { icon: Icon; title: string; trailing?: ReactNode; children: ReactNode }

const Section = ({ icon: Icon, title, trailing, children }: SectionProps) => (
  <section className="flex flex-col gap-12">
    <div className="flex items-center gap-8 text-base">
      <Icon size={20} />
      <h2 className="body-1-semi-bold">{title}</h2>
      <div className="ms-auto">{trailing}</div>
    </div>
    <div className="flex flex-wrap gap-12">{children}</div>
  </section>
)

function SearchBar({ search, categories: { all, selected, setSelected } }: Catalogue) {
  const { t } = useTranslation()
  const items = all.map(value => ({
    value,
    label: (value === 'all' ? t('platform.catalog.filter.all') : value).toUpperCase(),
  }))
  return (
    <div className="flex flex-wrap items-end gap-16">
      <div className="min-w-0 grow">
        <SearchInput
          aria-label={t('common.search')}
          placeholder={t('common.search')}
          value={search.input}
          onChange={event => search.onChange(event.target.value)}
        />
      </div>
      <div className="w-[240px] shrink-0">
        <Select
          aria-label={t('platform.catalog.filter.categories')}
          items={items}
          value={all.includes(selected) ? selected : all[0]}
          onValueChange={setSelected}
          disabled={search.input !== ''}
        />
      </div>
    </div>
  )
}
