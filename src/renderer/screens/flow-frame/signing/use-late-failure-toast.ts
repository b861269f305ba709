import { useCallback } from 'react'
import { addPaymentNotices, findRefused } from '#core/accounts/payment-notices.ts'
import { findUnanswered } from '#core/bridges/sending.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Account } from '#core/model/account.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Outcome = 'maybeSent' | 'expired' | 'refused'

/** For a transaction that was signed, and fails when its dialog is gone. */
export function useLateFailureToast(): (failure: Error) => void {
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  const dispatch = useAppDispatch()
  return useCallback(
    failure => {
      const outcome = getOutcome(failure)
      const payment = findRefused(failure)
      if (payment && outcome !== 'maybeSent') {
        const { accountId, operation } = payment
        const tell = (account: Account) => addPaymentNotices(account, [operation], outcome)
        dispatch(updateAccountWithUpdater(accountId, tell))
        return
      }
      pushToast({
        id: crypto.randomUUID(),
        icon: 'warning',
        title: t(`send.lateFailure.${outcome}.title`),
        text: t(`send.lateFailure.${outcome}.text`),
        unanswered: findUnanswered(failure)?.hash,
      })
    },
    [t, pushToast, dispatch],
  )
}

function getOutcome(error: Error): Outcome {
  if (isWithoutAnswer(error)) return 'maybeSent'
  return isErrorNamed(error, 'TransactionExpired', 'SwapOfferExpired') ? 'expired' : 'refused'
}
