import { MAX_ACCOUNT_NAME_LENGTH } from '#core/accounts/account-name.ts'
import { TextInput, type TextInputProps } from '#design/norva/controls/text-input.tsx'

/** What is typed first takes the place of the old name. */
export const AccountNameInput = (props: TextInputProps) => (
  <TextInput
    autoFocus
    maxLength={MAX_ACCOUNT_NAME_LENGTH}
    onFocus={({ target }) => target.select()}
    {...props}
  />
)
