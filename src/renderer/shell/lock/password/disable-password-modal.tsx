import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { PasswordDialog } from './password-dialog.tsx'
import { PasswordField } from './password-field.tsx'
import { usePasswordChange } from './use-password-change.ts'

export default function DisablePasswordModal() {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const { changePassword, isLoading, error, clearError, close } =
    usePasswordChange('MODAL_DISABLE_PASSWORD')

  return (
    <PasswordDialog
      name="MODAL_DISABLE_PASSWORD"
      title={t('password.disablePassword.title')}
      description={t('password.disablePassword.desc')}
      isLoading={isLoading}
      canSave={password !== ''}
      onSave={() => changePassword(password)}
      onClose={close}
    >
      <PasswordField
        autoFocus
        autoComplete="current-password"
        label={t('password.inputFields.currentPassword.label')}
        value={password}
        onChange={value => {
          setPassword(value)
          clearError()
        }}
        error={error}
      />
    </PasswordDialog>
  )
}
