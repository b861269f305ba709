import { getErrorHelpUrl } from '../../host/host.ts'
import { LocalizedErrorText } from '../form/localized-error-text.tsx'
import { Alert, type AlertProps } from './alert.tsx'

/** Texts for errors without a translation. */
export type ErrorFallbackText = { title?: string | undefined; description?: string | undefined }

export type ErrorBannerProps = Omit<AlertProps, 'type' | 'children' | 'title'> & {
  error?: Error | null | undefined
  /** It does not stop the user. */
  warning?: boolean | undefined
  fallback?: ErrorFallbackText | undefined
  /** Takes the place of the error's description. */
  advice?: string | undefined
  dataTestId?: string | undefined
}

export function ErrorBanner(props: ErrorBannerProps) {
  const { error, warning, fallback, advice, dataTestId, ...alert } = props
  const helpUrl = error ? getErrorHelpUrl(error.name) : undefined
  return (
    <Alert
      role="alert"
      data-testid={dataTestId}
      mb={4}
      {...alert}
      type={warning ? 'warning' : 'error'}
      title={<LocalizedErrorText error={error} field="title" fallback={fallback?.title} noLink />}
      learnMoreUrl={helpUrl}
    >
      {advice ?? (
        <LocalizedErrorText
          error={error}
          field="description"
          fallback={fallback?.description}
          noLink={Boolean(helpUrl)}
        />
      )}
    </Alert>
  )
}
