import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'

export type SponsoredFailureViewProps = {
  message?: string | undefined
  /** Why the user cannot try again yet. */
  retryBlockedMessage?: string | undefined
  retryLabel: string
  retryDisabled: boolean
  cancelLabel: string
  onRetry(): void
  onCancel(): void
}

export function SponsoredFailureView(props: SponsoredFailureViewProps) {
  const { message, retryBlockedMessage } = props
  return (
    <>
      <DialogBody data-testid="send-sponsored-failure" className="gap-12 text-center body-2">
        {message && (
          <p role="alert" className="whitespace-pre-line text-muted wrap-anywhere">
            {message}
          </p>
        )}
        {retryBlockedMessage && (
          <p data-testid="send-sponsored-failure-retry-blocked" className="text-error">
            {retryBlockedMessage}
          </p>
        )}
      </DialogBody>
      <DialogFooter className="flex-col">
        <ActionButton
          size="lg"
          isFull
          disabled={props.retryDisabled}
          data-testid="send-sponsored-failure-retry"
          onClick={props.onRetry}
        >
          {props.retryLabel}
        </ActionButton>
        <ActionButton
          size="lg"
          isFull
          appearance="gray"
          data-testid="send-sponsored-failure-cancel"
          onClick={props.onCancel}
        >
          {props.cancelLabel}
        </ActionButton>
      </DialogFooter>
    </>
  )
}
