/** Where a value sits in the edited record. */
export type FieldPath = readonly string[]

export type FieldProps = {
  fieldName: string
  path: FieldPath
  handleChange(path: FieldPath, value: unknown): void
  optional: boolean
}

/** The form's verdict on the value. */
export type JudgedFieldProps = FieldProps & { parseCheck: boolean }

export const toFieldLook = ({ optional, parseCheck }: JudgedFieldProps) => ({
  placeholder: optional ? 'optional' : 'required',
  ...(!parseCheck && { status: 'error' as const }),
})
