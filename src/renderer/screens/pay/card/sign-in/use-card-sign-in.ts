import { useState } from 'react'
import { isOutage } from '#core/network/network-errors.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import type { CardLogin } from '#packages/pay/card-api/card-login.ts'
import { openCardSession } from '#packages/pay/card-api/card-session.slice.ts'
import { trackSuccessfulCardLogin } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import {
  type CardLoginType,
  selectPayCardAuth,
  setPendingLoginType,
  setSessionResolving,
} from '#renderer/screens/card-pieces/session/pay-card-auth.slice.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { markPayCardLoginIntroSeen, selectHasSeenPayCardLoginIntro } from './login-intro.slice.ts'

/** Why there is no session after a sign-in. */
export type CardAuthError = { reason: 'refused' | 'unreachable'; type: CardLoginType }

/** From the button to the open session. */
export function useCardSignIn() {
  const { dispatch, getState } = useAppStore()
  const { pendingLoginType, isSessionResolving, status } = useAppSelector(selectPayCardAuth)
  const hasSeenIntro = useAppSelector(selectHasSeenPayCardLoginIntro)
  const [isIntroOpen, setIntroOpen] = useState(false)
  const [error, setError] = useState<CardAuthError>()

  function begin(type: CardLoginType): void {
    setError(undefined)
    dispatch(setPendingLoginType(type))
  }
  function closeIntro(): void {
    setIntroOpen(false)
    dispatch(markPayCardLoginIntroSeen())
  }

  /** Takes the address at which the sign-in page has ended. */
  async function finish(login: CardLogin, address: string): Promise<void> {
    const { pendingLoginType: type } = selectPayCardAuth(getState())
    // The page tells each address several times, and a code that comes twice ends the session.
    if (!type) return
    dispatch(setPendingLoginType(null))
    dispatch(setSessionResolving(true))
    try {
      const tokens = await login.finish(address)
      dispatch(cardApi.util.resetApiState()) // it may know somebody else
      dispatch(openCardSession(tokens))
      void trackSuccessfulCardLogin({ type })
    } catch (thrown) {
      setError({ reason: isOutage(thrown) ? 'unreachable' : 'refused', type })
    } finally {
      dispatch(setSessionResolving(false))
    }
  }

  return {
    isResolving: isSessionResolving,
    isSessionLost: status === 'lost',
    getCard: () => (hasSeenIntro ? begin('new') : setIntroOpen(true)),
    signIn: () => begin('existing'),
    intro: {
      isOpen: isIntroOpen,
      onClose: closeIntro,
      onContinue() {
        closeIntro()
        begin('new')
      },
    },
    page: {
      isOpen: pendingLoginType !== null,
      onClose: () => void dispatch(setPendingLoginType(null)),
      onDone: finish,
    },
    error: {
      error,
      onDismiss: () => setError(undefined),
      onRetry: () => error && begin(error.type),
    },
  }
}
