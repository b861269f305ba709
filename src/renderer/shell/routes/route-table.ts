import { matchPath, matchRoutes, parsePath } from 'react-router'
import { type LazyPart, type LoadPart, lazyPart } from '#renderer/shell/loading/lazy-part.ts'

/**
 * What a room's `routes.ts` exports as `routes`: for each path the module of its page, which has the
 * page as its default export. Paths are those of the router: "/account/:id/*".
 */
export type RouteEntries = { [path: `/${string}`]: LoadPart<object> }

export type ScreenRoute = { path: string; Screen: LazyPart<object> }

const files = import.meta.glob<{ routes: RouteEntries }>('../../../**/routes.ts', { eager: true })

const routeTable = joinRoutes(Object.values(files).map(({ routes }) => routes))

const found = new Map<string, ScreenRoute | undefined>()

/**
 * What the address leads to. Lists ask for each of their rows, and the router alone would rank the whole
 * table each time.
 */
export function findRoute(address: string): ScreenRoute | undefined {
  if (!found.has(address)) {
    const { pathname = '/' } = parsePath(address)
    const fitting = routeTable.filter(({ path }) => matchPath(path, pathname))
    found.set(address, matchRoutes(fitting, pathname)?.[0]?.route)
  }
  return found.get(address)
}

export const hasScreen = (path: string): boolean => findRoute(path) !== undefined

/** Starts to load the page that the address names, so that it can be there with the first drawing. */
export async function preloadScreen(address: { hash: string }): Promise<void> {
  await findRoute(address.hash.slice(1) || '/')?.Screen.preload()
}

export function joinRoutes(rooms: RouteEntries[]): ScreenRoute[] {
  const table = new Map<string, ScreenRoute>()
  for (const [path, load] of rooms.flatMap(routes => Object.entries(routes))) {
    if (table.has(path)) throw new Error(`two rooms have a page for "${path}"`)
    table.set(path, { path, Screen: lazyPart(load) })
  }
  return [...table.values()]
}
