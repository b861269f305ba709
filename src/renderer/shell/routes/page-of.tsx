import { findRoute } from './route-table.ts'

/** The page of another address, for rooms that may not import it. Nothing where there is none. */
export function PageOf({ path }: { path: string }) {
  const Screen = findRoute(path)?.Screen
  return Screen && <Screen />
}
