import { useMemo } from 'react'
import { type AppCatalogueEntry, isAppCurrencySupported } from './app-catalogue.ts'
import type { AppManagerState, InstalledAppState } from './app-manager-state.ts'

export type AppFilterKey = 'all' | 'not_installed' | 'supported'
export type AppSort = { type: 'marketcap' | 'name' | 'default'; order: 'asc' | 'desc' }

export type AppsView = {
  /** Several parts of names stand between commas: any of them is enough. */
  query?: string
  appFilter: AppFilterKey
  sort: AppSort
  /** Currency ids, the largest market first; needed to sort by market. */
  currencyIdsByMarket?: string[]
  /** Apps whose feature flag is off. */
  hiddenApps?: string[]
}

export type AppsSections = {
  update: AppCatalogueEntry[]
  catalog: AppCatalogueEntry[]
  device: AppCatalogueEntry[]
}

export function useAppsSections(state: AppManagerState, view: AppsView): AppsSections {
  return useMemo(() => buildAppsSections(state, view), [state, view])
}

export function buildAppsSections(state: AppManagerState, view: AppsView): AppsSections {
  const { apps, appByName, installed, installQueue, updateAllQueue } = state
  const toEntries = (names: string[]) => names.flatMap(name => appByName[name] ?? [])
  const outdated = installed.filter(({ updated }) => !updated).map(({ name }) => name)
  const parts = (view.query ?? '')
    .toLowerCase()
    .split(',')
    .map(part => part.trim())
    .filter(Boolean)
  const matches = ({ name }: AppCatalogueEntry) =>
    parts.length === 0 || parts.some(part => name.toLowerCase().includes(part))

  const onDevice = new Set([...installQueue, ...installed.map(({ name }) => name)])
  return {
    update: toEntries(updateAllQueue.length > 0 ? updateAllQueue : outdated),
    catalog: apps
      .filter(app => matches(app) && passes[view.appFilter](app, installed))
      .filter(({ name }) => !view.hiddenApps?.includes(name))
      .toSorted(comparator(view)),
    device: toEntries([...onDevice]).filter(matches),
  }
}

const passes: Record<
  AppFilterKey,
  (app: AppCatalogueEntry, installed: InstalledAppState[]) => boolean
> = {
  all: () => true,
  not_installed: ({ name }, installed) => !installed.some(app => app.name === name),
  supported: isAppCurrencySupported,
}

type Comparator = (a: AppCatalogueEntry, b: AppCatalogueEntry) => number

function comparator({ sort, currencyIdsByMarket = [] }: AppsView): Comparator {
  const direction = sort.order === 'asc' ? 1 : -1
  if (sort.type === 'default') return () => 0
  if (sort.type === 'name') return (a, b) => direction * a.name.localeCompare(b.name)
  const places = new Map(currencyIdsByMarket.map((id, place) => [id, place]))
  const placeOf = ({ currencyId = '' }: AppCatalogueEntry) => places.get(currencyId)
  return (a, b) => {
    const [first, second] = [placeOf(a), placeOf(b)]
    // Apps without a market stay behind the others in both orders.
    if (first === undefined || second === undefined)
      return Number(first === undefined) - Number(second === undefined)
    return direction * (second - first)
  }
}
