import { appLogger } from '#core/log/app-logger.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { logoutCardSession } from '#packages/pay/card-api/card-requests.ts'
import { endCardSession, selectCardSession } from '#packages/pay/card-api/card-session.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** The user is signed out here whatever the issuer answers. */
export function useLogOutOfCard(): () => Promise<void> {
  const { dispatch, getState } = useAppStore()

  return async () => {
    const { tokens } = selectCardSession(getState())
    if (!tokens) return // it is under way
    dispatch(endCardSession())
    dispatch(cardApi.util.resetApiState())
    await logoutCardSession(tokens).catch(error =>
      appLogger.warn('the issuer of the card did not end the session', error),
    )
  }
}
