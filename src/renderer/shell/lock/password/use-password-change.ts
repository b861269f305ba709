import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import {
  isEncryptionKeyCorrect,
  removeEncryptionKey,
  setEncryptionKey,
} from '#renderer/shell/persistence/database.ts'
import { hasPasswordSelector, setHasPassword } from '#renderer/shell/store/application.slice.ts'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { WrongPasswordError } from './password-errors.ts'

/** Sets, changes or removes the password. The dialog closes once the data is encrypted anew. */
export function usePasswordChange(modal: ModalName) {
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  const dispatch = useAppDispatch()
  const hasPassword = useAppSelector(hasPasswordSelector)
  const [error, setError] = useState<Error>()
  const [isLoading, setLoading] = useState(false)

  async function changePassword(current: string, next?: string) {
    setLoading(true)
    try {
      if (hasPassword && !(await isEncryptionKeyCorrect(current))) throw new WrongPasswordError()
      if (next) await setEncryptionKey(next, current)
      else await removeEncryptionKey(current)
      dispatch(setHasPassword(Boolean(next)))
      dispatch(closeModal(modal))
      const title = t(next ? 'password.saved' : 'password.removed')
      pushToast({ id: crypto.randomUUID(), icon: 'success', title })
    } catch (thrown) {
      setError(toError(thrown))
      setLoading(false)
    }
  }

  return {
    hasPassword,
    changePassword,
    isLoading,
    error,
    clearError: () => setError(undefined),
    /** The change cannot be taken back half-way. */
    close: () => !isLoading && void dispatch(closeModal(modal)),
  }
}
