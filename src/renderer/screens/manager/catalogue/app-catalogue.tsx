import { useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { type AppCatalogueEntry, withDependents } from '#device/manager/app-catalogue.ts'
import { type AppsView, useAppsSections } from '#device/manager/use-apps-sections.ts'
import type { AppManager } from '#device/tasks/use-app-manager.ts'
import { useMarketOrder } from '../page/use-market-order.ts'
import { AppRow, type AppRowProps } from './app-row.tsx'
import { AppSection } from './app-section.tsx'
import { AppFilterSelector, AppSortSelector } from './app-selectors.tsx'
import { UninstallAllButton } from './uninstall-all-button.tsx'
import { UninstallDependenciesModal } from './uninstall-dependencies-modal.tsx'

type Props = Pick<AppManager, 'state' | 'dispatch'> & {
  deviceModel: DeviceModel
  firmwareVersion: string
}

/** The apps that are on the device, and those that could be. */
export function AppCatalogue({ state, dispatch, deviceModel, firmwareVersion }: Props) {
  const { t } = useTranslation()
  const { view, change } = useAppsView()
  const { update, device, catalog } = useAppsSections(state, view)
  const [unwanted, setUnwanted] = useState<AppCatalogueEntry | null>(null)
  const findDependents = ({ name }: AppCatalogueEntry) => {
    const names = state.installed.map(app => app.name)
    const dependents = withDependents(name, names, state.appByName).filter(app => app !== name)
    return dependents.flatMap(app => state.appByName[app] ?? [])
  }
  const row: Omit<AppRowProps, 'app'> = {
    state,
    deviceModel,
    firmwareVersion,
    onInstall: ({ name }) => dispatch({ type: 'install', name }),
  }
  const uninstall = (app: AppCatalogueEntry) =>
    findDependents(app).length > 0
      ? setUnwanted(app)
      : dispatch({ type: 'uninstall', name: app.name })

  return (
    <>
      <div className="flex flex-wrap items-center gap-x-24 gap-y-12">
        <SearchInput
          className="w-256 grow"
          value={view.query}
          placeholder={t('manager.applist.search')}
          aria-label={t('manager.applist.search')}
          onChange={event => change({ query: event.target.value })}
        />
        <AppFilterSelector
          filter={view.appFilter}
          onFilterChange={appFilter => change({ appFilter })}
        />
        <AppSortSelector sort={view.sort} onSortChange={sort => change({ sort })} />
      </div>
      <AppSection
        testId="apps-on-device"
        title={t('manager.applist.onDevice')}
        emptyText={t(view.query ? 'manager.applist.nothingFound' : 'manager.applist.noApps')}
        action={
          <div className="flex items-center gap-12">
            {update.length > 0 && state.updateAllQueue.length === 0 && (
              <ActionButton size="sm" onClick={() => dispatch({ type: 'updateAll' })}>
                {t('manager.applist.updateAll', { count: update.length })}
              </ActionButton>
            )}
            {/* Last: it must not slip under the pointer when the other one goes. */}
            <UninstallAllButton {...state} installedApps={state.installed} dispatch={dispatch} />
          </div>
        }
      >
        {device.map(app => (
          <AppRow key={app.name} {...row} app={app} onUninstall={uninstall} />
        ))}
      </AppSection>
      <AppSection
        title={t('manager.applist.catalogue')}
        emptyText={t('manager.applist.nothingFound')}
      >
        {catalog.map(app => (
          <AppRow key={app.name} {...row} app={app} />
        ))}
      </AppSection>
      <UninstallDependenciesModal
        app={unwanted}
        dependents={unwanted ? findDependents(unwanted) : []}
        dispatch={dispatch}
        onClose={() => setUnwanted(null)}
      />
    </>
  )
}

const firstView = {
  appFilter: 'all',
  sort: { type: 'marketcap', order: 'desc' },
} satisfies AppsView

/** Other pages send people here for certain apps. */
function useAppsView() {
  const [address] = useSearchParams()
  const wanted = address.get('q') ?? ''
  const [asked, setAsked] = useState(wanted)
  const [choice, setChoice] = useState<AppsView & { query: string }>({
    ...firstView,
    query: wanted,
  })
  if (asked !== wanted) {
    setAsked(wanted)
    setChoice({ ...firstView, query: wanted })
  }
  const currencyIdsByMarket = useMarketOrder()
  const view = useMemo(() => ({ ...choice, currencyIdsByMarket }), [choice, currencyIdsByMarket])
  return { view, change: (part: Partial<typeof choice>) => setChoice({ ...choice, ...part }) }
}
