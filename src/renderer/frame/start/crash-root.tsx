import { I18nextProvider } from 'react-i18next'
import { ThemeProvider } from '#design/norva/foundations/theme-provider.tsx'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { CrashScreen } from '#renderer/shell/lock/crash-screen.tsx'

/** What a start that failed leaves: no settings, no store, only the error and what to do about it. */
export function CrashRoot({ error }: { error: Error }) {
  return (
    <I18nextProvider i18n={i18n}>
      <StyleProvider selectedPalette="light">
        <ThemeProvider colorScheme="light">
          <CrashScreen error={error} />
        </ThemeProvider>
      </StyleProvider>
    </I18nextProvider>
  )
}
