import { sanitizeLogMessage } from '#core/log/log-text.ts'
import type { BroadcastOutcome } from '#core/transactions/use-broadcast.ts'
import type { MonitoringFields } from './monitoring-service.ts'
import { getRunningMonitoring } from './running-monitoring.ts'
import { withoutDetails } from './scrub-event.ts'

/** The `logger` of `useBroadcast`. */
export function logBroadcastResult({ error, ...event }: BroadcastOutcome): void {
  const monitoring = getRunningMonitoring()
  if (event.status === 'success') {
    monitoring?.log('info', 'broadcast_success', { event })
  } else if (error) {
    const errorContext = buildSafeErrorContext(error)
    monitoring?.log('error', 'broadcast_failure', { event, errorContext }, withoutDetails(error))
  }
}

/** The error's own fields, such as a status code. Records among them may hold the transaction. */
function buildSafeErrorContext(error: Error): MonitoringFields {
  const fields = Object.entries(error).flatMap(([name, value]): [string, unknown][] => {
    if (['message', 'name', 'stack'].includes(name)) return []
    if (typeof value === 'string') return [[name, sanitizeLogMessage(value)]]
    return ['number', 'boolean'].includes(typeof value) ? [[name, value]] : []
  })
  return Object.fromEntries(fields)
}
