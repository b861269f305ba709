import { expect, test } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { AppCatalogueEntry } from './app-catalogue.ts'
import { createAppManagerState, reduceAppManager } from './app-manager-state.ts'
import { type AppsView, buildAppsSections } from './use-apps-sections.ts'

registerCoinModules([{ family: 'bitcoin', currencyIds: ['bitcoin'] } as CoinModuleDescriptor])

const entry = (name: string, currencyId?: string) =>
  ({ name, currencyId, version: '2.0.0', dependencies: [] as string[] }) as AppCatalogueEntry
const apps = [entry('Tools'), entry('Ethereum', 'ethereum'), entry('Bitcoin', 'bitcoin')]
const state = createAppManagerState(apps, [
  { name: 'Tools', version: '2.0.0', blocks: 1 },
  { name: 'Ethereum', version: '1.0.0', blocks: 1 },
])
const everything: AppsView = { appFilter: 'all', sort: { type: 'default', order: 'asc' } }

function sections(view: Partial<AppsView>, from = state) {
  const { update, catalog, device } = buildAppsSections(from, { ...everything, ...view })
  const names = (list: AppCatalogueEntry[]) => list.map(({ name }) => name).join(' ')
  return { update: names(update), catalog: names(catalog), device: names(device) }
}

test.each<[Partial<AppsView>, string]>([
  [{}, 'Tools Ethereum Bitcoin'],
  [{ query: ' COIN' }, 'Bitcoin'],
  [{ query: 'bitcoin, Ethereum,' }, 'Ethereum Bitcoin'],
  [{ appFilter: 'not_installed' }, 'Bitcoin'],
  [{ appFilter: 'supported' }, 'Bitcoin'],
  [{ hiddenApps: ['Tools'] }, 'Ethereum Bitcoin'],
  [{ sort: { type: 'name', order: 'desc' } }, 'Tools Ethereum Bitcoin'],
  [{ sort: { type: 'name', order: 'asc' } }, 'Bitcoin Ethereum Tools'],
])('the catalogue follows %o', (view, catalog) => {
  expect(sections(view).catalog).toBe(catalog)
})

test('sorted by market, apps without one stay last', () => {
  const currencyIdsByMarket = ['bitcoin', 'ethereum']
  const byMarket = (order: 'asc' | 'desc') =>
    sections({ currencyIdsByMarket, sort: { type: 'marketcap', order } }).catalog
  expect([byMarket('desc'), byMarket('asc')]).toEqual([
    'Bitcoin Ethereum Tools',
    'Ethereum Bitcoin Tools',
  ])
})

test('what is on its way to the device leads its list, and old apps wait for their update', () => {
  expect(sections({})).toMatchObject({ update: 'Ethereum', device: 'Tools Ethereum' })
  const installing = reduceAppManager(state, { type: 'install', name: 'Bitcoin' })
  expect(sections({}, installing).device).toBe('Bitcoin Tools Ethereum')
  expect(sections({ query: 'tool' }, installing).device).toBe('Tools')
})
