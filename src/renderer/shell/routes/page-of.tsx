import { matchRoutes } from 'react-router'
import { routeTable } from './route-table.ts'

/** The page of another address, for rooms that may not import it. Nothing where there is none. */
export function PageOf({ path }: { path: string }) {
  const Screen = matchRoutes(routeTable, path)?.[0]?.route.Screen
  return Screen && <Screen />
}
