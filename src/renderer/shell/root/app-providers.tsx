import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { i18n } from '../i18n/translations.ts'
import { ErrorBoundary } from '../layout/error-boundary.tsx'
import type { AppStore } from '../store/renderer-state.ts'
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
