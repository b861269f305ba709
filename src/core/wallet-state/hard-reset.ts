import { log } from '#core/log/log.ts'

/**
 * Empties the page's storages that the shell does not know: what services have cached. It settles
 * when all are gone, and never fails, because the reset goes on.
 */
export async function hardReset(): Promise<void> {
  try {
    sessionStorage.clear()
    for (const { name } of await indexedDB.databases()) if (name) indexedDB.deleteDatabase(name)
    await Promise.all((await caches.keys()).map(name => caches.delete(name)))
  } catch (error) {
    log('clear-cache', 'hardReset failed', error)
  }
}
