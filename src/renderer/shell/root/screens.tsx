import { Suspense } from 'react'
import { Route, Routes, useLocation } from 'react-router'
import { ErrorBoundary } from '../layout/error-boundary.tsx'
import { FailedScreen } from './failed-screen.tsx'
import { NotFoundScreen } from './not-found-screen.tsx'
import { routeTable } from './route-table.ts'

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
