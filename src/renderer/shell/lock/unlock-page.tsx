import { type FormEvent, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Lock } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { HardResetButton } from './hard-reset-button.tsx'
import { PasswordInput } from './password-input.tsx'
import { unlock } from './unlock.ts'

/** Stands in place of all screens while the wallet is locked. */
export function UnlockPage() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [password, setPassword] = useState('')
  const [error, setError] = useState<Error>()
  const [isLoading, setLoading] = useState(false)

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const [field] = event.currentTarget.elements
    if (!password || isLoading) return
    setLoading(true)
    try {
      await dispatch(unlock(password))
    } catch (thrown) {
      setError(toError(thrown))
      setLoading(false)
      // The next try takes the place of this one.
      if (field instanceof HTMLInputElement) field.select()
    }
  }

  function type(typed: string) {
    setPassword(typed)
    setError(undefined)
  }

  return (
    <main className="h-screen overflow-y-auto bg-canvas">
      <MessagePage icon={Lock} title={t('unlock.title')} description={t('unlock.description')}>
        <form className="flex w-400 max-w-full flex-col gap-16" onSubmit={submit}>
          <PasswordInput
            autoFocus
            aria-label={t('unlock.password')}
            autoComplete="current-password"
            value={password}
            onChange={type}
            error={error}
          />
          <ActionButton type="submit" isFull disabled={!password} loading={isLoading}>
            {t('unlock.submit')}
          </ActionButton>
        </form>
        <HardResetButton label={t('unlock.forgotten')} appearance="no-background" />
      </MessagePage>
    </main>
  )
}
