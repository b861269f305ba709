import { useEffect, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { hasAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** In milliseconds. The first screen then has all it shows, and rests. */
const LENGTH_OF_A_START = 2000

/**
 * The next start gets what the browser has compiled in this one. Without accounts, that would lack most
 * of what the portfolio runs.
 */
export function CompiledScriptKeeper() {
  const [beganWithAccounts] = useState(useAppSelector(hasAccountsSelector))
  useEffect(() => {
    if (!beganWithAccounts) return
    const timer = setTimeout(() => {
      getWindowBridge()
        .app.keepCompiledScript()
        .catch(error => appLogger.warn('the next start will take longer', error))
    }, LENGTH_OF_A_START)
    return () => clearTimeout(timer)
  }, [beganWithAccounts])
  return null
}
