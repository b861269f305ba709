import { wipe } from '#core/countervalues/countervalues.ts'
import { log } from '#core/log/log.ts'
import { hardReset } from '#core/wallet-state/hard-reset.ts'
import { resetStoreValues } from '#renderer/shell/bridge/store-values.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { clearBridgeCache } from '#renderer/shell/sync/bridge-cache.ts'
import { cleanAccountsCache } from './accounts/account-actions.ts'
import { cleanCache, resetAll } from './database.ts'
import { flushWrites, withWritesHeld } from './key-writer.ts'

/** Drops everything that can be fetched again, then loads the page anew. */
export function softReset(): AppThunk<Promise<void>> {
  return async dispatch => {
    logStep('clearBridgeCache()')
    clearBridgeCache()
    logStep('cleanAccountsCache()')
    await dispatch(cleanAccountsCache())
    logStep('wipe()')
    dispatch(wipe())
    flushWrites()
    // What a sync still brings must not follow the cleared accounts into the database.
    await withWritesHeld(async () => {
      logStep('cleanCache()')
      await cleanCache()
      logStep('reload()')
      await getWindowBridge().app.reload()
    })
  }
}

export function useSoftReset(): () => Promise<void> {
  const dispatch = useAppDispatch()
  return () => dispatch(softReset())
}

/** Deletes all data of the user on this machine, then starts the application again. */
export async function hardResetAndRelaunch(): Promise<void> {
  // A write that lands after the deletion would bring the accounts back.
  await withWritesHeld(async () => {
    logStep('clearBridgeCache()')
    clearBridgeCache()
    logStep('hardReset()')
    await hardReset()
    logStep('resetAll()')
    await resetAll()
    await resetStoreValues()
    localStorage.clear()
    logStep('relaunch()')
    await getWindowBridge().app.relaunch()
  })
}

function logStep(step: string): void {
  log('clear-cache', step)
}
