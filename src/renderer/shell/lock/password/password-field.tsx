import { type KeyboardEventHandler, useId } from 'react'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { PasswordInput } from '../password-input.tsx'

type Props = {
  label: string
  /** Below the field, for something that the user may want to do otherwise. */
  hint?: string | undefined
  value: string
  onChange(value: string): void
  error?: Error | undefined
  autoFocus?: boolean
  onFocus?(): void
  onBlur?(): void
  onKeyDown?: KeyboardEventHandler
  autoComplete: 'current-password' | 'new-password'
}

export function PasswordField({ label, hint, ...input }: Props) {
  const id = useId()
  const hintId = useId()
  return (
    <Box gap={8}>
      <Label htmlFor={id}>{label}</Label>
      {/* Without a hint, the field's own message describes it. */}
      <PasswordInput id={id} {...(hint && { 'aria-describedby': hintId })} {...input} />
      {hint && (
        <Text as="p" id={hintId} ff="Inter|Regular" fontSize={3} color="neutral.c70">
          {hint}
        </Text>
      )}
    </Box>
  )
}
