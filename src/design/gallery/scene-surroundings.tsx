import { type ReactNode, Suspense } from 'react'
import { MemoryRouter } from 'react-router'
import { ThemeProvider } from '../norva/foundations/theme-provider.tsx'
import type { Scheme } from '../palette.ts'

type Props = { scheme: Scheme; children: ReactNode }

/** What the application puts around every screen. */
export function SceneSurroundings({ scheme, children }: Props) {
  return (
    <ThemeProvider colorScheme={scheme}>
      <MemoryRouter>
        <main className="min-h-screen bg-canvas p-24 body-2 text-base">
          <Suspense>{children}</Suspense>
        </main>
      </MemoryRouter>
    </ThemeProvider>
  )
}
