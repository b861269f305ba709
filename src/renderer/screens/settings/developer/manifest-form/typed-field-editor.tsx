import { TextInput } from '#design/norva/controls/text-input.tsx'
import { ToggleSwitch } from '#design/older/choices/toggle-switch.tsx'
import { FieldLabel } from './field-label.tsx'
import { type JudgedFieldProps, toFieldLook } from './field-props.ts'

type Props = JudgedFieldProps & {
  /** "number", or anything else for a text. A boolean gets a switch. */
  type: string
  value: unknown
  autoFocus?: boolean
  disabled?: boolean
}

export function TypedFieldEditor(props: Props) {
  const { type, value, fieldName, path, handleChange, optional, autoFocus, disabled } = props

  function change(text: string) {
    if (type !== 'number') handleChange(path, text)
    else if (!Number.isNaN(Number(text))) handleChange(path, Number(text))
  }

  return (
    <div className="flex flex-col gap-4">
      <FieldLabel fieldName={fieldName} optional={optional} />
      {typeof value === 'boolean' ? (
        <ToggleSwitch
          aria-label={fieldName}
          ml={1}
          isChecked={value}
          onChange={isOn => handleChange(path, isOn)}
        />
      ) : (
        <TextInput
          aria-label={fieldName}
          autoFocus={autoFocus}
          disabled={disabled}
          value={String(value ?? '')}
          onChange={event => change(event.target.value)}
          {...toFieldLook(props)}
        />
      )}
    </div>
  )
}
