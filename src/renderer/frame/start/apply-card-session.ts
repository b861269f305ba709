import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { cardTokensSchema } from '#packages/shared/card-api/card-protocol.ts'
import { openCardSession } from '#packages/shared/card-api/card-session.slice.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

/** Test runs may start signed in to the payment card. */
export async function applyCardSessionBootstrap({ dispatch }: AppStore): Promise<void> {
  if (!getEnv('PLAYWRIGHT_RUN')) return
  try {
    const text = await getWindowBridge().cardSession.takeBootstrap()
    if (!text) return
    dispatch(openCardSession(cardTokensSchema.parse(JSON.parse(text))))
    appLogger.log('Card session bootstrapped from CARD_SESSION_BOOTSTRAP')
  } catch (thrown) {
    // A parser's message would quote the tokens.
    const reason = thrown instanceof SyntaxError ? 'value is not valid JSON' : toError(thrown).name
    appLogger.error(`CARD_SESSION_BOOTSTRAP could not be applied: ${reason}`)
  }
}
