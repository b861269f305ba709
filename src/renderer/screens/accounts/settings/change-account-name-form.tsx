import { type KeyboardEvent, useState } from 'react'
import { normalizeAccountName } from '#core/accounts/account-name.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { AccountNameInput } from '#renderer/screens/account-actions/account-name-input.tsx'

type FormProps = {
  title: string
  description: string
  accountName: string
  nameMaxLength: number
  isNameEditDisabled: boolean
  onBack(): void
  onClose(): void
  /** Told without needless blanks. */
  onConfirmName(name: string): void
}

export function ChangeAccountNameForm(props: FormProps) {
  const { accountName, nameMaxLength, isNameEditDisabled, onConfirmName } = props
  const { t } = useTranslation()
  const [text, setText] = useState(accountName)
  const name = normalizeAccountName(text)
  const isDisabled = isNameEditDisabled || !name || name === normalizeAccountName(accountName)

  function submitOnEnter(event: KeyboardEvent) {
    // While a word is being composed, Enter only ends the word.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    if (!isDisabled) onConfirmName(name)
  }

  return (
    <>
      <DialogHeader
        density="expanded"
        title={props.title}
        description={props.description}
        onBack={props.onBack}
        onClose={props.onClose}
      />
      <DialogBody className="gap-24">
        <AccountNameInput
          label={t('accountDetailSettings.changeName.label')}
          value={text}
          maxLength={nameMaxLength}
          onChange={event => setText(event.target.value)}
          onKeyDown={submitOnEnter}
        />
        <ActionButton isFull size="lg" disabled={isDisabled} onClick={() => onConfirmName(name)}>
          {t('accountDetailSettings.changeName.submit')}
        </ActionButton>
      </DialogBody>
    </>
  )
}
