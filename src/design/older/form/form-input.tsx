import { InputField, type InputFieldProps } from './input-field.tsx'

export type FormInputProps = Omit<InputFieldProps, 'onChange'> & {
  onChange?: ((text: string) => void) | undefined
}

/** The desktop's text field. */
export const FormInput = ({ onChange, ...field }: FormInputProps) => (
  <InputField {...field} onChange={event => onChange?.(event.target.value)} />
)
