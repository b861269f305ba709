import { Suspense } from 'react'
import { Route, Routes, useLocation } from 'react-router'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { FailedScreen } from '#renderer/shell/errors/failed-screen.tsx'
import { routeTable } from '#renderer/shell/routes/route-table.ts'
import { NotFoundScreen } from './not-found-screen.tsx'

/** The screen that the address names. One that fails leaves the others usable. */
export function Screens() {
  const { pathname } = useLocation()
  return (
    <ErrorBoundary resetKey={pathname} name={`the screen ${pathname}`} Fallback={FailedScreen}>
      <Suspense>
        <Routes>
          {routeTable.map(({ path, Screen }) => (
            <Route key={path} path={path} element={<Screen />} />
          ))}
          <Route path="*" element={<NotFoundScreen />} />
        </Routes>
      </Suspense>
    </ErrorBoundary>
  )
}
