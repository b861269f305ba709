import { type ReactNode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { MemoryRouter } from 'react-router'
import { ThemeProvider } from '../norva/foundations/theme-provider.tsx'
import { supplyFakeHost } from '../older/kit/fake-host.ts'
import { StyleProvider } from '../older/layout/style-provider.tsx'
import type { Scheme } from '../palette.ts'
import { galleryTexts } from './gallery-texts.ts'

supplyFakeHost()

type Props = { scheme: Scheme; children: ReactNode }

/** What the application puts around every screen. */
export function SceneSurroundings({ scheme, children }: Props) {
  return (
    <I18nextProvider i18n={galleryTexts}>
      <ThemeProvider colorScheme={scheme}>
        <StyleProvider selectedPalette={scheme}>
          <MemoryRouter>
            <main className="min-h-screen bg-canvas p-24 body-2 text-base">
              <Suspense>{children}</Suspense>
            </main>
          </MemoryRouter>
        </StyleProvider>
      </ThemeProvider>
    </I18nextProvider>
  )
}
