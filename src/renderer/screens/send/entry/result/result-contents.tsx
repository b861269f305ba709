import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Check, Close, Information } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { useExportLogs } from '#design/wallet/export-logs/use-export-logs.ts'

export function SendSuccessContent({ family }: { family: string }) {
  const { t } = useTranslation()
  return (
    <StatusContent
      role="status"
      preset="spot"
      spotProps={{ icon: Check, appearance: 'success' }}
      title={t('send.steps.confirmation.success.title')}
      description={t([`families.${family}.sent`, 'send.steps.confirmation.success.text'])}
    />
  )
}

type SendInfoContentProps = {
  titleKey: string
  descriptionKey: string
  /** What the texts quote. */
  values?: Record<string, string>
}

export function SendInfoContent({ titleKey, descriptionKey, values }: SendInfoContentProps) {
  const { t } = useTranslation()
  return (
    <StatusContent
      role="status"
      preset="spot"
      spotProps={{ icon: Information, appearance: 'muted' }}
      title={t(titleKey, values)}
      description={t(descriptionKey, values)}
    />
  )
}

type SendErrorContentProps = {
  error: Error | null | undefined
  /** What became of the money. */
  children?: ReactNode
  /** In the words of the network. */
  reason?: string
}

export function SendErrorContent({ error, children, reason }: SendErrorContentProps) {
  const { t } = useTranslation()
  const title = useErrorText(error)
  const description = useErrorText(error, 'description')
  const { handleExportLogs } = useExportLogs()
  if (!error) return null
  return (
    <StatusContent
      role="alert"
      preset="spot"
      spotProps={{ icon: Close, appearance: 'error' }}
      title={title}
      description={
        <div className="flex flex-col gap-8">
          {children}
          {description && <p>{description}</p>}
          {reason && (
            <p>{`${t('errors.TransactionBroadcastError.technicalErrorTitle')}: ${reason}`}</p>
          )}
        </div>
      }
    >
      <ActionButton
        appearance="no-background"
        size="sm"
        className="self-center"
        onClick={() => void handleExportLogs()}
      >
        {t('settings.exportLogs.title')}
      </ActionButton>
    </StatusContent>
  )
}
