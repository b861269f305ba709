import { useId } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'

export type SkipMemoConfirmationProps = {
  description: string
  learnMoreLabel: string
  doNotAskAgain: boolean
  doNotAskAgainLabel: string
  confirmLabel: string
  cancelLabel: string
  onDoNotAskAgainChange(doNotAskAgain: boolean): void
  onConfirm(): void
  onCancel(): void
  /** Without it there is no link. */
  onLearnMore?: (() => void) | undefined
}

export function SkipMemoConfirmation(props: SkipMemoConfirmationProps) {
  const { onLearnMore } = props
  const checkboxId = useId()
  return (
    <>
      <DialogBody data-testid="send-skip-memo-step" className="gap-24">
        <p className="body-2 text-muted">
          {props.description}{' '}
          {onLearnMore && (
            <Link appearance="base" onClick={onLearnMore}>
              {props.learnMoreLabel}
            </Link>
          )}
        </p>
        <label htmlFor={checkboxId} className="flex cursor-pointer items-center gap-12 body-2">
          <Checkbox
            id={checkboxId}
            checked={props.doNotAskAgain}
            onCheckedChange={props.onDoNotAskAgainChange}
          />
          {props.doNotAskAgainLabel}
        </label>
      </DialogBody>
      <DialogFooter className="flex-col gap-12">
        <ActionButton size="lg" isFull onClick={props.onConfirm}>
          {props.confirmLabel}
        </ActionButton>
        <ActionButton
          size="lg"
          isFull
          appearance="gray"
          data-testid="send-skip-memo"
          onClick={props.onCancel}
        >
          {props.cancelLabel}
        </ActionButton>
      </DialogFooter>
    </>
  )
}
