import { ZodError } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { cardTokensSchema } from '#packages/pay/card-api/card-protocol.ts'
import { openCardSession } from '#packages/pay/card-api/card-session.slice.ts'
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
    appLogger.error(`CARD_SESSION_BOOTSTRAP could not be applied: ${explain(thrown)}`)
  }
}

/** A parser's own message may quote the tokens. */
function explain(thrown: unknown): string {
  if (thrown instanceof SyntaxError) return 'value is not valid JSON'
  if (!(thrown instanceof ZodError)) return toError(thrown).name
  const field = thrown.issues[0]?.path[0]
  return field === undefined ? 'expected a JSON object' : `"${String(field)}" is missing or wrong`
}
