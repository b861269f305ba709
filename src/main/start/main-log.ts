import '#core/log/app-logger.ts' // keeps the records for the export
import { getEnv } from '#core/env/env.ts'
import { listenLogs } from '#core/log/log.ts'
import { redactSecrets } from '#core/log/log-text.ts'

/** Prints the log types that `VERBOSE` lists. */
export function printLogs(): void {
  const types = getEnv('VERBOSE').split(',').filter(Boolean)
  listenLogs(({ type, message, data }) => {
    if (types.includes(type)) console.log(`[${type}]`, message ?? '', redactSecrets(data) ?? '')
  })
}
