import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { cardApi } from '#packages/shared/card-api/card-api.slice.ts'
import { logoutCardSession } from '#packages/shared/card-api/card-requests.ts'
import { endCardSession, selectCardSession } from '#packages/shared/card-api/card-session.slice.ts'
import { useFindManifest } from '#renderer/screens/platform/manifests/manifest-providers.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** The user is signed out here whatever the issuer answers, and its pages know nobody any more. */
export function useLogOutOfCard(): () => Promise<void> {
  const { dispatch, getState } = useAppStore()
  const findManifest = useFindManifest()

  return async () => {
    const { tokens } = selectCardSession(getState())
    if (!tokens) return // it is under way
    dispatch(endCardSession())
    dispatch(cardApi.util.resetApiState())
    for (const id of [
      getEnv('CARD_BAANX_LOGIN_MANIFEST_ID'),
      getEnv('CARD_BAANX_HOSTED_MANIFEST_ID'),
    ]) {
      const { url, domains = [] } = findManifest(id) ?? {}
      const origins = [url, ...domains].flatMap(address =>
        address && URL.canParse(address) && !address.includes('*') ? new URL(address).origin : [],
      )
      await getWindowBridge()
        .webview.forget(id, [...new Set(origins)])
        .catch(error => appLogger.critical(error, 'the sign-in page still knows the user'))
    }
    await logoutCardSession(tokens).catch(error =>
      appLogger.warn('the issuer of the card did not end the session', error),
    )
  }
}
