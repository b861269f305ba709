import { useRef, useState } from 'react'
import { normalizeAccountName } from '#core/accounts/account-name.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogForm } from '#design/norva/surfaces/dialog/dialog-form.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { AccountNameInput } from '#renderer/screens/account-actions/account-name-input.tsx'
import { useDialogFocusRestore } from '#renderer/screens/accounts/addresses/use-dialog-focus-restore.ts'
import { SyncingTooltip } from './syncing-tooltip.tsx'

type NameProps = {
  onConfirm(name: string): void
  initialValue: string
  /** Names to take over with one press. */
  suggestions: readonly string[]
  isSyncing: boolean
}
type Props = NameProps & { open: boolean; onOpenChange(isOpen: boolean): void }

/** The press that opens the dialog may end outside it. */
const OPENING_TIME = 300

export function EditAccountNameDialog({ open, onOpenChange, ...name }: Props) {
  const { t } = useTranslation()
  const openedAt = useRef(0)
  const { onOpenAutoFocus, onCloseAutoFocus } = useDialogFocusRestore()
  const close = () => onOpenChange(false)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        aria-describedby={undefined}
        onOpenAutoFocus={event => {
          openedAt.current = Date.now()
          onOpenAutoFocus()
          event.preventDefault()
          ;(event.currentTarget as Element).querySelector('input')?.focus()
        }}
        onCloseAutoFocus={onCloseAutoFocus}
        onPointerDownOutside={event => {
          if (Date.now() - openedAt.current < OPENING_TIME) event.preventDefault()
        }}
      >
        <DialogHeader
          density="expanded"
          title={t('cryptoAddresses.editName.title')}
          onClose={close}
        />
        <NameForm {...name} onClose={close} />
      </DialogContent>
    </Dialog>
  )
}

/** It leaves with the dialog's content, so that each opening starts with the current name. */
function NameForm(props: NameProps & { onClose(): void }) {
  const { initialValue, suggestions, isSyncing, onConfirm, onClose } = props
  const { t } = useTranslation()
  const [text, setText] = useState(initialValue)
  const name = normalizeAccountName(text)
  return (
    <DialogForm
      onSubmit={() => {
        onConfirm(name)
        onClose()
      }}
    >
      <DialogBody className="gap-24">
        <AccountNameInput
          // Once the dialog has noted what had the focus before.
          autoFocus={false}
          label={t('cryptoAddresses.editName.input')}
          value={text}
          onChange={event => setText(event.target.value)}
        />
        {suggestions.length > 0 && (
          <div className="flex flex-wrap gap-8">
            {suggestions.map(suggestion => (
              <ActionButton
                key={suggestion}
                appearance="gray"
                size="sm"
                onClick={() => setText(suggestion)}
              >
                {suggestion}
              </ActionButton>
            ))}
          </div>
        )}
        <SyncingTooltip isSyncing={isSyncing} side="top">
          <ActionButton
            type="submit"
            size="lg"
            isFull
            disabled={isSyncing || name === '' || name === initialValue.trim()}
          >
            {t('cryptoAddresses.editName.cta')}
          </ActionButton>
        </SyncingTooltip>
      </DialogBody>
    </DialogForm>
  )
}
