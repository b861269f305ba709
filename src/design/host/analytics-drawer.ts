import { createContext } from 'react'

export type AnalyticsDrawer = {
  /** What events from inside the open drawer call it. */
  analyticsDrawerName?: string | undefined
  setAnalyticsDrawerName(name: string | undefined): void
}

/** The drawer's provider fills it. */
export const AnalyticsDrawerContext = createContext<AnalyticsDrawer>({
  setAnalyticsDrawerName: () => {},
})
