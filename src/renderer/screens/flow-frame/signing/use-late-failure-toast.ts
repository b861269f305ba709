import { useCallback } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'

type Outcome = 'maybeSent' | 'expired' | 'refused'

/** For a transaction that was signed, and fails when its dialog is gone. */
export function useLateFailureToast(): (failure: Error | Outcome) => void {
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  return useCallback(
    failure => {
      const outcome = failure instanceof Error ? getOutcome(failure) : failure
      pushToast({
        id: crypto.randomUUID(),
        icon: 'warning',
        title: t(`send.lateFailure.${outcome}.title`),
        text: t(`send.lateFailure.${outcome}.text`),
      })
    },
    [t, pushToast],
  )
}

function getOutcome(error: Error): Outcome {
  if (isWithoutAnswer(error)) return 'maybeSent'
  return isErrorNamed(error, 'TransactionExpired', 'SwapOfferExpired') ? 'expired' : 'refused'
}
