import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { PasswordDialog } from './password-dialog.tsx'
import { PasswordMismatchError } from './password-errors.ts'
import { PasswordField } from './password-field.tsx'
import { usePasswordChange } from './use-password-change.ts'

const empty = { current: '', next: '', confirmation: '' }

/** Programs try out all that are shorter. */
const SAFE_LENGTH = 8

/** Sets a password, or changes it. */
export default function PasswordModal() {
  const { t } = useTranslation()
  const [typed, setTyped] = useState(empty)
  const [isRetyping, setRetyping] = useState(false)
  const change = usePasswordChange('MODAL_PASSWORD')
  const { hasPassword, isLoading, error } = change
  const isConfirmed = typed.confirmation === typed.next
  // Halfway through the password nobody has mistyped it yet.
  const isOnTheWay = isRetyping && typed.next.startsWith(typed.confirmation)
  const isMismatch = typed.confirmation !== '' && !isConfirmed && !isOnTheWay
  const mismatch = isMismatch ? new PasswordMismatchError() : undefined
  const isShort = typed.next !== '' && typed.next.length < SAFE_LENGTH
  const texts = hasPassword ? 'password.changePassword' : 'password.setPassword'

  const field = (name: keyof typeof empty, labelKey: string) => ({
    label: t(`password.inputFields.${labelKey}.label`),
    value: typed[name],
    onChange(value: string) {
      setTyped({ ...typed, [name]: value })
      change.clearError()
    },
    autoComplete: name === 'current' ? ('current-password' as const) : ('new-password' as const),
  })

  return (
    <PasswordDialog
      name="MODAL_PASSWORD"
      title={t(`${texts}.title`)}
      subTitle={t(`${texts}.subTitle`)}
      description={t('password.setPassword.desc')}
      isLoading={isLoading}
      canSave={typed.next !== '' && isConfirmed}
      onSave={() => change.changePassword(typed.current, typed.next)}
      onClose={change.close}
      otherAction={hasPassword && !isLoading && <DisableButton onClick={change.close} />}
    >
      {hasPassword && (
        <PasswordField autoFocus error={error} {...field('current', 'currentPassword')} />
      )}
      <PasswordField
        autoFocus={!hasPassword}
        {...field('next', 'newPassword')}
        hint={isShort ? t('password.short', { count: SAFE_LENGTH }) : undefined}
      />
      <PasswordField
        error={mismatch ?? (hasPassword ? undefined : error)}
        {...field('confirmation', 'confirmPassword')}
        onFocus={() => setRetyping(true)}
        onBlur={() => setRetyping(false)}
        onKeyDown={({ key }) => {
          if (key === 'Enter') setRetyping(false)
        }}
      />
    </PasswordDialog>
  )
}

function DisableButton({ onClick }: { onClick(): void }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <Button
      onClick={() => {
        onClick()
        dispatch(openModal('MODAL_DISABLE_PASSWORD'))
      }}
    >
      {t('password.disablePassword.title')}
    </Button>
  )
}
