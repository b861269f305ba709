import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import type { SendFlow } from '#renderer/screens/classic-send/dialog/send-steps.ts'
import { isSurelyUnsent } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'

export const SignFailureStep = ({ t, error }: Pick<SendFlow, 't' | 'error'>) =>
  error && (
    <ErrorDisplay
      error={error}
      withExportLogs
      list={isSurelyUnsent(error) && t('send.steps.confirmation.notSent')}
    />
  )
