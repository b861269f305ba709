import { matchRoutes } from 'react-router'
import { type LazyPart, type LoadPart, lazyPart } from '#renderer/shell/loading/lazy-part.ts'

/**
 * What a room's `routes.ts` exports as `routes`: for each path the module of its page, which has the
 * page as its default export. Paths are those of the router: "/account/:id/*".
 */
export type RouteEntries = { [path: `/${string}`]: LoadPart<object> }

export type ScreenRoute = { path: string; Screen: LazyPart<object> }

const files = import.meta.glob<{ routes: RouteEntries }>('../../../**/routes.ts', { eager: true })

export const routeTable = joinRoutes(Object.values(files).map(({ routes }) => routes))

const answers = new Map<string, boolean>()

/** Lists ask for each of their rows. */
export function hasScreen(path: string): boolean {
  const known = answers.get(path)
  if (known !== undefined) return known
  const isFound = matchRoutes(routeTable, path) !== null
  answers.set(path, isFound)
  return isFound
}

/** Starts to load the page that the address names, so that it can be there with the first drawing. */
export async function preloadScreen(address: { hash: string }): Promise<void> {
  const path = address.hash.slice(1) || '/'
  await matchRoutes(routeTable, path)?.[0]?.route.Screen.preload()
}

export function joinRoutes(rooms: RouteEntries[]): ScreenRoute[] {
  const table = new Map<string, ScreenRoute>()
  for (const [path, load] of rooms.flatMap(routes => Object.entries(routes))) {
    if (table.has(path)) throw new Error(`two rooms have a page for "${path}"`)
    table.set(path, { path, Screen: lazyPart(load) })
  }
  return [...table.values()]
}
