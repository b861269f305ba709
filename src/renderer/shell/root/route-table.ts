import { type ComponentType, type LazyExoticComponent, lazy } from 'react'

/**
 * What a room's `routes.ts` exports as `routes`: for each path the module of its page, which has the
 * page as its default export. Paths are those of the router: "/account/:id/*".
 */
export type RouteEntries = { [path: `/${string}`]: () => Promise<{ default: ComponentType }> }

export type ScreenRoute = { path: string; Screen: LazyExoticComponent<ComponentType> }

const files = import.meta.glob<{ routes: RouteEntries }>('../../../**/routes.ts', { eager: true })

export const routeTable = joinRoutes(Object.values(files).map(({ routes }) => routes))

export function joinRoutes(rooms: RouteEntries[]): ScreenRoute[] {
  const table = new Map<string, ScreenRoute>()
  for (const [path, load] of rooms.flatMap(routes => Object.entries(routes))) {
    if (table.has(path)) throw new Error(`two rooms have a page for "${path}"`)
    table.set(path, { path, Screen: lazy(load) })
  }
  return [...table.values()]
}
