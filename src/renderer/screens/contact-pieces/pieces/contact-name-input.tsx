import { TextInput } from '#design/norva/controls/text-input.tsx'
import { MAX_NAME_LENGTH } from '#packages/contacts/entity-contact/name-rules.ts'

type ContactNameInputProps = {
  value: string
  /** The field's label, too. */
  placeholder: string
  errorMessage?: string | undefined
  isEditable?: boolean
  testIDPrefix?: string
  onChangeName(name: string): void
}

export const ContactNameInput = ({
  value,
  placeholder,
  errorMessage,
  isEditable = true,
  testIDPrefix = 'contacts-add-contact',
  onChangeName,
}: ContactNameInputProps) => (
  <TextInput
    autoFocus
    data-testid={`${testIDPrefix}-name-input`}
    label={placeholder}
    value={value}
    maxLength={MAX_NAME_LENGTH}
    maxCount={MAX_NAME_LENGTH}
    helperText={errorMessage}
    status={errorMessage ? 'error' : undefined}
    readOnly={!isEditable}
    autoComplete="off"
    spellCheck={false}
    onChange={({ target }) => onChangeName(target.value)}
  />
)
