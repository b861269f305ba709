import { Suspense } from 'react'
import { Route, Routes, useLocation } from 'react-router'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { FailedScreen } from '#renderer/shell/errors/failed-screen.tsx'
import { findRoute } from '#renderer/shell/routes/route-table.ts'
import { NotFoundScreen } from './not-found-screen.tsx'

const elsewhere = { path: '*', Screen: NotFoundScreen }

/** The screen that the address names. One that fails leaves the others usable. */
export function Screens() {
  const { pathname } = useLocation()
  const { path, Screen } = findRoute(pathname) ?? elsewhere
  return (
    <ErrorBoundary resetKey={pathname} name={`the screen ${pathname}`} Fallback={FailedScreen}>
      <Suspense>
        <Routes>
          <Route path={path} element={<Screen />} />
        </Routes>
      </Suspense>
    </ErrorBoundary>
  )
}
