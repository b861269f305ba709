import { type ReactNode, Suspense, useCallback, useLayoutEffect, useMemo, useState } from 'react'
import { AnalyticsDrawerContext } from '#design/host/analytics-drawer.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { closedDrawer, DrawerContext, mountSetDrawer, type SetDrawer } from './drawer.ts'

const DrawerHost = lazyPart(async () => ({
  default: (await import('./drawer-host.tsx')).DrawerHost,
}))

/** Mounted once. What the drawer shows can use everything that is provided around it. */
export function DrawerProvider({ children }: { children: ReactNode }) {
  const [analyticsDrawerName, setAnalyticsDrawerName] = useState<string>()
  const [state, setState] = useState(closedDrawer)

  const setDrawer = useCallback<SetDrawer>((Component, props = null, options = {}) => {
    setAnalyticsDrawerName(undefined)
    const id = crypto.randomUUID()
    setState({ Component, id, props, open: Component !== undefined, options })
  }, [])
  useLayoutEffect(() => mountSetDrawer(setDrawer), [setDrawer])

  const analytics = useMemo(
    () => ({ analyticsDrawerName, setAnalyticsDrawerName }),
    [analyticsDrawerName],
  )
  const drawer = useMemo(() => ({ state, setDrawer }), [state, setDrawer])
  return (
    <AnalyticsDrawerContext value={analytics}>
      <DrawerContext value={drawer}>
        {children}
        {state !== closedDrawer && (
          <Suspense>
            <DrawerHost />
          </Suspense>
        )}
      </DrawerContext>
    </AnalyticsDrawerContext>
  )
}
