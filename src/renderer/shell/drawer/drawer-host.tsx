import { Suspense, useContext, useState } from 'react'
import { SideDrawer } from '#design/older/drawer/side-drawer.tsx'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { FailedScreen } from '#renderer/shell/errors/failed-screen.tsx'
import { DrawerContext } from './drawer.ts'

/** Draws what `setDrawer` was given. */
export function DrawerHost() {
  const { state, setDrawer } = useContext(DrawerContext)
  const { Component, id, props, options } = useLastOpen(state)
  return (
    <SideDrawer
      direction="left"
      onRequestClose={() => setDrawer()}
      {...options}
      isOpen={state.open}
    >
      {Component && (
        <ErrorBoundary key={id} name="the side drawer" Fallback={FailedScreen}>
          <Suspense>
            <Component {...props} />
          </Suspense>
        </ErrorBoundary>
      )}
    </SideDrawer>
  )
}

/** A closing drawer slides out with what it showed. */
function useLastOpen<State extends { open: boolean }>(state: State): State {
  const [last, setLast] = useState(state)
  if (state.open && state !== last) setLast(state)
  return state.open ? state : last
}
