import { TextInput, type TextInputProps } from '#design/norva/controls/text-input.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'

type Props = Omit<TextInputProps, 'onChange' | 'status' | 'helperText'> & {
  error?: Error | undefined
  /** Stands below the field while nothing is wrong. */
  hint?: string
  onChange(text: string): void
}

export const LabelledField = ({ error, hint, onChange, ...input }: Props) => (
  <TextInput
    {...input}
    spellCheck={false}
    autoComplete="off"
    status={error ? 'error' : undefined}
    helperText={error ? <LocalizedErrorText error={error} /> : hint}
    onChange={({ target }) => onChange(target.value)}
  />
)
