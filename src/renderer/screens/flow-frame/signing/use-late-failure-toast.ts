import { useCallback } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'

/** For a transaction that was signed, and fails when its dialog is gone. */
export function useLateFailureToast(): (error: Error) => void {
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  return useCallback(
    error => {
      const texts = `send.lateFailure.${isWithoutAnswer(error) ? 'maybeSent' : 'refused'}`
      pushToast({
        id: crypto.randomUUID(),
        icon: 'warning',
        title: t(`${texts}.title`),
        text: t(`${texts}.text`),
      })
    },
    [t, pushToast],
  )
}
