import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import type { SendFlowStatus } from '../../flow/flow-types.ts'

export type SendConfirmationActionsProps = {
  status: SendFlowStatus
  /** Trying again cannot pay twice, and may help. */
  canRetry: boolean
  onViewDetails(): void
  onClose(): void
  onRetry(): void
}

export function SendConfirmationActions(props: SendConfirmationActionsProps) {
  const { status, canRetry, onViewDetails, onClose, onRetry } = props
  const details = { textKey: 'send.steps.confirmation.success.cta', run: onViewDetails }
  const close = { textKey: 'common.close', run: onClose }
  const retry = { textKey: 'common.tryAgain', run: onRetry }
  const buttons = {
    idle: [],
    success: [details, close],
    failure: [retry, close],
    error: [canRetry ? retry : close],
  }[status]

  const { t } = useTranslation()
  if (buttons.length === 0) return null
  return (
    <DialogFooter className="flex-col gap-12">
      {buttons.map(({ textKey, run }, index) => (
        <ActionButton
          key={textKey}
          size="lg"
          isFull
          appearance={index === buttons.length - 1 ? 'base' : 'gray'}
          onClick={run}
        >
          {t(textKey)}
        </ActionButton>
      ))}
    </DialogFooter>
  )
}
