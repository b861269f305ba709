import { type ComponentType, createElement, use } from 'react'
import { matchRoutes } from 'react-router'

/**
 * What a room's `routes.ts` exports as `routes`: for each path the module of its page, which has the
 * page as its default export. Paths are those of the router: "/account/:id/*".
 */
export type RouteEntries = { [path: `/${string}`]: Load }
type Load = () => Promise<{ default: ComponentType }>

export type ScreenRoute = {
  path: string
  /** Waits at the nearest `Suspense` until the page is loaded. */
  Screen: ComponentType
  preload(): Promise<void>
}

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
  await matchRoutes(routeTable, path)?.[0]?.route.preload()
}

export function joinRoutes(rooms: RouteEntries[]): ScreenRoute[] {
  const table = new Map<string, ScreenRoute>()
  for (const [path, load] of rooms.flatMap(routes => Object.entries(routes))) {
    if (table.has(path)) throw new Error(`two rooms have a page for "${path}"`)
    table.set(path, { path, ...createScreen(load) })
  }
  return [...table.values()]
}

/** Unlike `lazy`, it is drawn at once when its page is there already. */
function createScreen(load: Load): Pick<ScreenRoute, 'Screen' | 'preload'> {
  let Page: ComponentType | undefined
  let loading: Promise<void> | undefined

  function preload(): Promise<void> {
    loading ??= load().then(module => {
      Page = module.default
    })
    return loading
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each route, on loading
  function Screen() {
    if (!Page) use(preload())
    return Page && createElement(Page)
  }

  return { Screen, preload }
}
