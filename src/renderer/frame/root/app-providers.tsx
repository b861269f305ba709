import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { AppRoot } from './app-root.tsx'

export function AppProviders({ store }: { store: AppStore }) {
  return (
    <I18nextProvider i18n={i18n}>
      <Provider store={store}>
        <AppRoot />
      </Provider>
    </I18nextProvider>
  )
}

/** The last resort: when not even the crash screen can be drawn, the error's text stands alone. */
export function RootErrorBoundary({ store }: { store: AppStore }) {
  return (
    <ErrorBoundary name="the root" Fallback={ErrorText}>
      <AppProviders store={store} />
    </ErrorBoundary>
  )
}

const ErrorText = ({ error }: { error: Error }) => String(error)
