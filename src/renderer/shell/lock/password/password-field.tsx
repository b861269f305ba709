import { useId } from 'react'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { PasswordInput } from '../password-input.tsx'

type Props = {
  label: string
  value: string
  onChange(value: string): void
  error?: Error | undefined
  autoFocus?: boolean
  onFocus?(): void
  onBlur?(): void
  autoComplete: 'current-password' | 'new-password'
}

export function PasswordField({ label, ...input }: Props) {
  const id = useId()
  return (
    <Box gap={8}>
      <Label htmlFor={id}>{label}</Label>
      <PasswordInput id={id} {...input} />
    </Box>
  )
}
